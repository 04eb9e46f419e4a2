namespace Tovari.Server;

/// <summary>The league's limits, points and prizes.</summary>
internal static class LeagueRules
{
    // Maximum numbers of battles of a member while his group lasts.
    public const int MAX_ATTACKS = 3;
    public const int MAX_DEFENCES = 3;

    private const int POINTS_PER_STAR = 50;
    private const int LAST_PRIZE_RANK = 999;
    private const int RATE_GAIN_OF_FIRST = 40;
    private const int RATE_LOSS_OF_LAST = 20;

    /// <summary>Prizes of the lowest classes, by the last rank that receives them.</summary>
    private static readonly (int LastRank, int GeneralResource, int Jade)[] PrizesByRank = [(1, 40, 40), (2, 30, 25), (3, 20, 20), (5, 10, 10), (LAST_PRIZE_RANK, 5, 5)];

    public static int GetPoints(int stars, int destructionPercent) => stars * POINTS_PER_STAR + destructionPercent;

    /// <summary>Returns the prize for an attack, whatever its result: at least one gem, and more in higher classes.</summary>
    public static ItemSet GetAttackPrize(LeagueClass value) => ItemSet.CreateByFreeGems(1 + (byte)value / 4);

    public static ItemSet GetPrize(LeagueClass value, int rank)
    {
        var (_, generalResource, jade) = Array.Find(PrizesByRank, band => rank <= band.LastRank);
        // Half of the tier is the factor for the resources: 1 for the lowest classes, then 1.5, 2 and so on.
        var tier = (byte)value / 3 + 2;
        var prize = ItemSet.CreateByGeneralResource(generalResource * tier / 2);
        prize.Add(ItemSet.CreateByTournamentPrizeResource(jade * tier / 2));
        return prize;
    }

    /// <param name="memberCount">The group's size. The rating changes fall evenly from the first member's gain to the last one's loss.</param>
    public static int GetRateChange(int rank, int memberCount) => RATE_GAIN_OF_FIRST - (RATE_GAIN_OF_FIRST + RATE_LOSS_OF_LAST) * (rank - 1) / Math.Max(1, memberCount - 1);

    public static List<Pair<LeagueDailyPrizeKey, ItemSet>> GetPrizes(LeagueClass value) =>
    [
        .. PrizesByRank.Select((band, i) => new Pair<LeagueDailyPrizeKey, ItemSet>(
            new() { LeagueClass = value, RankingOrderLow = i == 0 ? 1 : PrizesByRank[i - 1].LastRank + 1, RankingOrderHigh = band.LastRank }, GetPrize(value, band.LastRank))),
    ];
}
