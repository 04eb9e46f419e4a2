namespace Tovari.Server;

/// <summary>Rating changes and prizes of the tournament, and the loot in the tournament and the league.</summary>
internal static class TournamentRules
{
    public const int ROUNDS = 3;
    public const int TERMS_PER_SEASON = 4;

    /// <summary>Rating of a new user.</summary>
    public const int INITIAL_RATE = 60;

    /// <summary>How much more gold an attacker can win in the next higher class.</summary>
    private const int LOOT_PER_CLASS = 400;

    /// <summary>Change of the rating after a term, by the number of rounds won.</summary>
    private static readonly int[] RateChanges = [-20, 15, 45, 100];

    /// <summary>Prizes of the lowest classes, by the number of rounds won.</summary>
    private static readonly (int Jade, int GeneralResource, int Gems)[] Prizes = [(10, 5, 0), (25, 10, 0), (50, 20, 3), (100, 40, 10)];

    /// <summary>Prizes of a season, by the last rank that receives them. The client's page about seasons lists the same values.</summary>
    private static readonly (int LastRank, int Jade, int Gems)[] SeasonPrizes = [(1, 300, 30), (3, 200, 20), (10, 120, 10), (int.MaxValue, 50, 0)];

    /// <summary>Returns the rating after a term, which is never negative.</summary>
    public static int GetRateAfterTerm(int rate, int winCount) => Math.Max(0, rate + RateChanges[winCount]);

    /// <summary>Returns the rating at the start of a season: a fifth less than at the end of the last one.</summary>
    public static int GetRateOfNextSeason(int rate) => rate - rate / 5;

    public static ItemSet GetPrize(TournamentClass value, int winCount)
    {
        var (jade, generalResource, gems) = Prizes[winCount];
        // Half of the tier is the factor for the resources: 1 for the lowest classes, then 1.5, 2 and so on.
        var tier = (byte)value / 3 + 2;
        var prize = ItemSet.CreateByTournamentPrizeResource(jade * tier / 2);
        prize.Add(ItemSet.CreateByGeneralResource(generalResource * tier / 2));
        if (gems > 0)
            prize.Add(ItemSet.CreateByFreeGems(gems));
        return prize;
    }

    public static ItemSet GetSeasonPrize(int rank)
    {
        var (_, jade, gems) = Array.Find(SeasonPrizes, band => rank <= band.LastRank);
        var prize = ItemSet.CreateByTournamentPrizeResource(jade);
        if (gems > 0)
            prize.Add(ItemSet.CreateByFreeGems(gems));
        return prize;
    }

    /// <summary>
    /// Returns the largest possible loot of an attacker in this class of the tournament or league. The opponent's own resources don't matter.
    /// </summary>
    public static Dictionary<ResourceType, int> GetLoot<T>(T value) where T : struct, Enum => new()
    {
        [ResourceType.Gold] = LOOT_PER_CLASS * (ClassLadder<T>.GetIndex(value) + 2),
        [ResourceType.Milk] = LOOT_PER_CLASS * (ClassLadder<T>.GetIndex(value) + 2) / 4,
    };
}
