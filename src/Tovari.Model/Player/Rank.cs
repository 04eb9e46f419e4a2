namespace Tovari;

/// <summary>The ranks, and how many trophies they require. All but the first are out of reach for now, and none has a bonus.</summary>
public static class Rank
{
    public static IReadOnlyList<RankInfo> RankInfoCollection { get; } = [.. Enum.GetValues<RankType>()
        .Where(static rank => rank != RankType.None)
        .Select(static rank => new RankInfo(rank, rank == RankType.Baron3 ? 0 : int.MaxValue - (RankType.Emperor - rank), new WinBonus(0, 0, 0)))];

    public static RankInfo? GetRankInfo(RankType type) => RankInfoCollection.FirstOrDefault(info => info.Rank == type);

    public static RankType CalculateGetRank(int trophy) =>
        (RankInfoCollection.LastOrDefault(info => trophy >= info.Threshold) ?? throw new ArgumentException("No rank for trophies: " + trophy)).Rank;

    /// <summary>Returns the next rank to reach, or the given rank if there is none.</summary>
    public static RankInfo? GetNextRank(RankType type, int trophy) =>
        RankInfoCollection.FirstOrDefault(info => trophy < info.Threshold) ?? GetRankInfo(type);

    /// <param name="Threshold">The minimum number of trophies.</param>
    public record RankInfo(RankType Rank, int Threshold, WinBonus Bonus)
    {
        public bool IsFirst => Rank == RankType.Baron3;

        public bool IsFinal => Rank == RankType.Emperor;

        public bool HasReward => Bonus.HasReward;
    }

    /// <summary>The resources for victories over other players, in addition to the loot.</summary>
    public record WinBonus(int Gold, int Wheat, int Milk)
    {
        /// <summary>Whether there is a bonus, which must include all three resources.</summary>
        public bool HasReward => Gold >= 1 && Wheat >= 1 && Milk >= 1;

        public int GetWinBonusByResourceType(ResourceType type) => type switch
        {
            ResourceType.Gold => Gold,
            ResourceType.Wheat => Wheat,
            ResourceType.Milk => Milk,
            _ => 0,
        };
    }
}
