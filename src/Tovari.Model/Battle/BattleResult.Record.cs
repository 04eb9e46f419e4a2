/*
 * Writes the score of a battle to a FlatBuffers table and restores it into an existing object.
 * Maps and pair lists are split into two parallel vectors, so both methods must keep the same
 * pairing and the same CARD_TYPE_STEP. SerializeRoot serializes a result on its own, while a
 * report nests the table through Serialize.
 */
namespace Tovari;

public partial class BattleResult : IFlatSerializable<BattleResultContents>, IBaseFlatSerializable
{
    /// <summary>
    /// Expected difference between successive card type ids. Only the deviation from it is serialized, which keeps the numbers small.
    /// </summary>
    private const int CARD_TYPE_STEP = 100;

    public Offset<BattleResultContents> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // Sorted ids give small differences and an output that doesn't depend on the dictionary's
        // order.
        int[] cardTypes = [.. DeadBuildingsByCardId.Keys.Order()];
        // Looked up before the next step, which overwrites the ids in cardTypes with differences.
        int[] deadBuildings = [.. cardTypes.Select(id => DeadBuildingsByCardId[id])];
        // Successive ids 1100, 1200 and 1400 differ by 100 and 200, so their deviations are 0 and
        // 100.
        CommandUtils.ArrayToDiffArray(cardTypes, CARD_TYPE_STEP);

        var destroyedTypes = BattleResultContents.CreateDestroyedBuildingTypesVector(fbb, [.. DestroyedTimes.Select(static time => (int)time.t1)]);
        var destroyedTimes = BattleResultContents.CreateDestroyedBuildingTimesVector(fbb, [.. DestroyedTimes.Select(static time => time.t2)]);
        var result = BattleResultContents.CreateBattleResultContents(
            fbb, buildingNum, destroyedNum, DestroyedCastle, DeadBarrackUnits, BattleEndTime, DeadAmbushUnits,
            RemainingReinforcementUnitCount, TotalDamageScore,
            BattleResultContents.CreateCardTypeIdsVector(fbb, cardTypes),
            BattleResultContents.CreateDeadBuildingsByCardTypeVector(fbb, deadBuildings),
            UsedReinforcements,
            BattleResultContents.CreateTeamCardTypeIdsVector(fbb, TeamCardTypeIds),
            BattleResultContents.CreateTeamScoresVector(fbb, TeamScores),
            destroyedTypes, destroyedTimes,
            BattleResultContents.CreateTeamCardLimitBreakCountsVector(fbb, TeamCardLimitBreakCounts));
        // False for a result nested in a report, because a buffer has one root and the report
        // finishes it.
        if (finalize)
            BattleResultContents.FinishBattleResultContentsBuffer(fbb, result);
        return result;
    }

    /// <summary>
    /// EndCause isn't in the data, so a new object stays at NOT_OVER after this.
    /// </summary>
    public void Deserialize(BattleResultContents data)
    {
        (buildingNum, destroyedNum, DestroyedCastle) = (data.BuildingNum, data.DestroyedNum, data.DestroyedCastle);
        (DeadBarrackUnits, DeadAmbushUnits, BattleEndTime) = (data.DeadBarrackUnits, data.DeadAmbushUnits, data.BattleEndTime);
        (RemainingReinforcementUnitCount, UsedReinforcements) = (data.RemainingReinforcementUnitCount, data.UsedReinforcements);
        TotalDamageScore = data.TotalDamageScore;

        var cardTypes = FlatArray.ToNumbers<int>(data.GetCardTypeIdsBytes());
        // Restores the ids in place, so it must run before they become keys.
        CommandUtils.DiffArrayToArray(cardTypes, CARD_TYPE_STEP);
        // Pairs ids and counts by position; a repeated id makes ToDictionary throw.
        DeadBuildingsByCardId = cardTypes.Zip(FlatArray.ToNumbers<int>(data.GetDeadBuildingsByCardTypeBytes())).ToDictionary();
        TeamCardTypeIds = FlatArray.ToNumbers<int>(data.GetTeamCardTypeIdsBytes());
        TeamScores = FlatArray.ToNumbers<long>(data.GetTeamScoresBytes());
        TeamCardLimitBreakCounts = FlatArray.ToNumbers<int>(data.GetTeamCardLimitBreakCountsBytes());
        DestroyedTimes = [.. FlatArray.ToNumbers<VKBuildingType>(data.GetDestroyedBuildingTypesBytes())
            .Zip(FlatArray.ToNumbers<int>(data.GetDestroyedBuildingTimesBytes()), static (type, time) => new Pair<VKBuildingType, int>(type, time))];
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
