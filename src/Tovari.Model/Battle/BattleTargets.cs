/*
 * Holds the outcome of an opponent search: an error, or a list of summaries built from player
 * records, plus a price that the constructors leave at 0. Serialize writes the summaries before
 * the table that refers to them. Deserialize replaces all three values, and an empty list comes
 * back as null.
 */
namespace Tovari;

/// <summary>Result of a search for opponents.</summary>
public class BattleTargets : IFlatSerializable<BattleTargetsData>, IBaseFlatSerializable
{
    public BattleTargets()
    {
    }

    public BattleTargets(BattleTargetsError errorType) => Error = errorType;

    /// <summary>Creates the list from the players' records. Players whose record causes an exception are left out.</summary>
    public BattleTargets(Player ownPlayer, List<Player> players, List<BattleMedalReward[]> rewards, Dictionary<int, int> trophyDownLimits)
    {
        BattleTargetInfos = [];
        for (var i = 0; i < players.Count; i++)
        {
            try
            {
                // Rewards are matched to players by index inside the try, so a player without an
                // entry in rewards is left out too. Each skip shifts the later indexes: if the
                // second of three players fails, the third ends up at index 1.
                BattleTargetInfos.Add(new BattleTargetInfo(players[i], ownPlayer, rewards[i], trophyDownLimits));
            }
            catch (Exception error)
            {
                LogService.LogWarning("Exception at BattleTargets constructor: " + error);
            }
        }
    }

    public BattleTargetsError Error { get; set; }

    /// <summary>Price of the search.</summary>
    public int Price { get; set; }

    public List<BattleTargetInfo>? BattleTargetInfos { get; set; }

    public Offset<BattleTargetsData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var infos = BattleTargetInfos == null ? default : BattleTargetsData.CreateInfosVector(fbb, FlatArray.Serialize(fbb, BattleTargetInfos));
        var targets = BattleTargetsData.CreateBattleTargetsData(fbb, infos, Error, Price);
        if (finalize)
            BattleTargetsData.FinishBattleTargetsDataBuffer(fbb, targets);
        return targets;
    }

    public void Deserialize(BattleTargetsData data)
    {
        (Error, Price) = (data.Error, data.Price);
        BattleTargetInfos = data.InfosLength == 0
            ? null
            : [.. FlatArray.Deserialize<BattleTargetInfo, BattleTargetInfoData>(data.InfosLength, data.GetInfos)];
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
