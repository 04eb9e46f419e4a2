namespace Tovari;

/// <summary>What a tournament does to its players: the ladder of classes, what a term is worth, and its prizes.</summary>
public static class TournamentRules
{
    public const int ROUNDS = 3;
    public const int TERMS_OF_SEASON = 4;

    /// <summary>Of a newcomer.</summary>
    public const int FIRST_RATE = 60;

    private const int CLASS_WIDTH = 100;
    private const int LOOT_OF_CLASS = 400;

    /// <summary>The change of the rate by the rounds won.</summary>
    private static readonly int[] RateChanges = [-20, 15, 45, 100];

    /// <summary>By the rounds won, in the lowest classes.</summary>
    private static readonly (int Jade, int Training, int Gems)[] Prizes = [(10, 5, 0), (25, 10, 0), (50, 20, 3), (100, 40, 10)];

    private static readonly TournamentClass[] Classes = Enum.GetValues<TournamentClass>();

    public static ClassRatingList<TournamentClass> GetClassRates()
    {
        var rates = new ClassRatingList<TournamentClass>();
        for (var i = 0; i < Classes.Length; i++)
            rates.Add(Classes[i], new() { RateLow = i * CLASS_WIDTH, RateHigh = i == Classes.Length - 1 ? int.MaxValue : (i + 1) * CLASS_WIDTH - 1 });
        return rates;
    }

    public static TournamentClass GetClass(int rate) => Classes[Math.Clamp(rate / CLASS_WIDTH, 0, Classes.Length - 1)];

    /// <summary>Null at the top.</summary>
    public static TournamentClass? GetNextClass(TournamentClass value)
        => Array.IndexOf(Classes, value) + 1 is var next && next < Classes.Length ? Classes[next] : null;

    /// <summary>Nobody falls below the ladder.</summary>
    public static int GetRateAfter(int rate, int winCount) => Math.Max(0, rate + RateChanges[winCount]);

    /// <summary>A season begins nearer to the middle than the last one ended.</summary>
    public static int GetRateOfNextSeason(int rate) => rate - rate / 5;

    public static ItemSet GetPrize(TournamentClass value, int winCount)
    {
        var (jade, training, gems) = Prizes[winCount];
        var tier = (byte)value / 3 + 2;
        var prize = ItemSet.CreateByTournamentPrizeResource(jade * tier / 2);
        prize.Add(ItemSet.CreateByGeneralResource(training * tier / 2));
        if (gems > 0)
            prize.Add(ItemSet.CreateByFreeGems(gems));
        return prize;
    }

    /// <summary>What a battle brings, whoever is attacked.</summary>
    public static Dictionary<ResourceType, int> GetLoot(TournamentClass value) => new()
    {
        [ResourceType.Gold] = LOOT_OF_CLASS * (Array.IndexOf(Classes, value) + 2),
        [ResourceType.Milk] = LOOT_OF_CLASS * (Array.IndexOf(Classes, value) + 2) / 4,
    };
}
