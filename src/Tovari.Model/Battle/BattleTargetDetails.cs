/*
 * Carries one chosen opponent, or an error code in its place, to and from a FlatBuffers table.
 * Serialize writes the nested objects and vectors first and then the table that refers to them;
 * Deserialize overwrites every property from such a table. Reinforcements and league loot each
 * travel as two parallel vectors, linked by index. Null and empty collections are not told apart
 * after a round trip, since both are read back as null.
 */
namespace Tovari;

/// <summary>The selected opponent with all data for the battle, or the reason why there is none.</summary>
public class BattleTargetDetails : IFlatSerializable<BattleTargetDetailsData>, IBaseFlatSerializable
{
    public BattleTargetDetails()
    {
    }

    /// <summary>
    /// Leaves the other properties at their defaults, so Player stays null.
    /// </summary>
    public BattleTargetDetails(SelectBattleTargetErrorType battleTargetError) => ErrorType = battleTargetError;

    /// <param name="reinf">The attacker's reinforcements: cards and their numbers of units; null for none.</param>
    public BattleTargetDetails(Player player, int rngSeed, DateTime startTime, DateTime searchedTime, List<Pair<Card, int>>? reinf,
        BattleMedalReward[]? medalRewards, Dictionary<ResourceType, int>? leagueAllocatedResources)
    {
        (Player, RngSeed, StartTime, SearchedTime) = (player, rngSeed, startTime, searchedTime);
        // Splits the pairs into two arrays in which the same index means the same card: (A, 5),
        // (B, 3) becomes [A, B] and [5, 3]. A change to one array needs the same change to the
        // other.
        Reinforcements = reinf?.Select(static entry => entry.t1).ToArray();
        ReinforcementUnitCounts = reinf?.Select(static entry => entry.t2).ToArray();
        (MedalRewards, LeagueAllocatedResources) = (medalRewards, leagueAllocatedResources);
    }

    public Player? Player { get; set; }

    public SelectBattleTargetErrorType ErrorType { get; set; }

    public int RngSeed { get; set; }

    public DateTime StartTime { get; set; }

    /// <summary>Time when the opponent was found. In free battles, boosts count if they end after this time.</summary>
    public DateTime SearchedTime { get; set; }

    public Card[]? Reinforcements { get; set; }

    /// <summary>Number of units of each card in <see cref="Reinforcements"/>.</summary>
    public int[]? ReinforcementUnitCounts { get; set; }

    public BattleMedalReward[]? MedalRewards { get; set; }

    /// <summary>Fixed loot of a league or tournament battle, by type; null for other battles.</summary>
    public Dictionary<ResourceType, int>? LeagueAllocatedResources { get; set; }

    public bool HasErrorMessage() => ErrorType != SelectBattleTargetErrorType.NONE;

    public Offset<BattleTargetDetailsData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // FlatBuffers can't build a vector or table while another table is open, so everything
        // nested is written before the table itself. A default offset is 0, which leaves the field
        // out.
        var player = Player?.Serialize(fbb, false) ?? default;
        var cards = Reinforcements == null
            ? default
            : BattleTargetDetailsData.CreateReinforcementsVector(fbb, FlatArray.Serialize(fbb, Reinforcements));
        var medals = MedalRewards == null ? default : BattleTargetDetailsData.CreateMedalRewardsVector(fbb, FlatArray.Serialize(fbb, MedalRewards));
        var amounts = LeagueAllocatedResources == null
            ? default
            : BattleTargetDetailsData.CreateLeagueAllocatedAmountsVector(fbb, [.. LeagueAllocatedResources.Values]);
        // Keys and Values of an unchanged dictionary have the same order, so type i belongs to
        // amount i, as Deserialize expects.
        var types = LeagueAllocatedResources == null
            ? default
            : BattleTargetDetailsData.CreateLeagueAllocatedTypesVector(fbb, [.. LeagueAllocatedResources.Keys]);
        var counts = ReinforcementUnitCounts == null
            ? default
            : BattleTargetDetailsData.CreateReinforcementUnitCountsVector(fbb, ReinforcementUnitCounts);
        // ToBinary stores the kind of the time along with its ticks, so it must be read with
        // FromBinary.
        var details = BattleTargetDetailsData.CreateBattleTargetDetailsData(
            fbb, player, ErrorType, RngSeed, StartTime.ToBinary(), cards, medals, types, amounts, counts, SearchedTime.ToBinary());
        if (finalize)
            BattleTargetDetailsData.FinishBattleTargetDetailsDataBuffer(fbb, details);
        return details;
    }

    public void Deserialize(BattleTargetDetailsData data)
    {
        // Drops the player of an earlier call, because the assignment below is skipped if the
        // table has none.
        Player = null;
        if (data.Player is { } player)
            (Player = new()).Deserialize(player);
        (ErrorType, RngSeed) = (data.ErrorType, data.RngSeed);
        (StartTime, SearchedTime) = (DateTime.FromBinary(data.StartTime), DateTime.FromBinary(data.SearchedTime));
        Reinforcements = NullIfEmpty(FlatArray.Deserialize<Card, CardData>(data.ReinforcementsLength, data.GetReinforcements));
        ReinforcementUnitCounts = NullIfEmpty(FlatArray.ToNumbers<int>(data.GetReinforcementUnitCountsBytes()));
        MedalRewards = NullIfEmpty(FlatArray.Deserialize<BattleMedalReward, BattleMedalRewardData>(data.MedalRewardsLength, data.GetMedalRewards));
        // Zip stops at the shorter sequence, so surplus amounts would vanish silently without this
        // check: 2 types with 3 amounts throw, whereas 3 types with 2 amounts pass and lose the
        // last type. A repeated type makes ToDictionary throw.
        if (data.LeagueAllocatedTypesLength < data.LeagueAllocatedAmountsLength)
            throw RecordVerifier.CreateError("the opponent", "has loot without a resource type");
        var amounts = NullIfEmpty(FlatArray.ToNumbers<int>(data.GetLeagueAllocatedAmountsBytes()));
        LeagueAllocatedResources = amounts == null
            ? null
            : FlatArray.ToNumbers<ResourceType>(data.GetLeagueAllocatedTypesBytes()).Zip(amounts).ToDictionary();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    private static T[]? NullIfEmpty<T>(T[] array) => array.Length == 0 ? null : array;
}
