namespace Tovari.Server;

/// <summary>The league's limits, points and prizes.</summary>
internal static class LeagueRules
{
    public const int MAX_ATTACKS = 3;
    public const int MAX_DEFENCES = 3;

    private const int STAR_POINTS = 50;
    private const int LAST_ORDER = 999;
    private const int GAIN_OF_FIRST = 40;
    private const int LOSS_OF_LAST = 20;

    /// <summary>Prizes by rank: the last rank of each range, and its prizes.</summary>
    private static readonly (int High, int Training, int Jade)[] Bands = [(1, 40, 40), (2, 30, 25), (3, 20, 20), (5, 10, 10), (LAST_ORDER, 5, 5)];

    public static int GetPoints(int stars, int brokenRate) => stars * STAR_POINTS + brokenRate;

    public static ItemSet GetAttackPrize(LeagueClass value) => ItemSet.CreateByFreeGems(1 + (byte)value / 4);

    public static ItemSet GetPrize(LeagueClass value, int order)
    {
        var (_, training, jade) = Array.Find(Bands, band => order <= band.High);
        var tier = (byte)value / 3 + 2;
        var prize = ItemSet.CreateByGeneralResource(training * tier / 2);
        prize.Add(ItemSet.CreateByTournamentPrizeResource(jade * tier / 2));
        return prize;
    }

    /// <param name="members">The group's size. The changes range from the gain of the first member to the loss of the last one.</param>
    public static int GetRateChange(int order, int members) => GAIN_OF_FIRST - (GAIN_OF_FIRST + LOSS_OF_LAST) * (order - 1) / Math.Max(1, members - 1);

    public static List<Pair<LeagueDailyPrizeKey, ItemSet>> GetPrizes(LeagueClass value) =>
    [
        .. Bands.Select((band, i) => new Pair<LeagueDailyPrizeKey, ItemSet>(
            new() { LeagueClass = value, RankingOrderLow = i == 0 ? 1 : Bands[i - 1].High + 1, RankingOrderHigh = band.High }, GetPrize(value, band.High))),
    ];
}
