namespace Tovari;

/// <summary>A group of players who attack each other for a limited time.</summary>
[WireType]
public class LeagueMatching
{
    public EventSeason? Season { get; set; }

    /// <summary>The members by user id, including the player.</summary>
    public Dictionary<long, LeagueMatchingUser> Users { get; set; } = [];

    public DateTime StartDate { get; set; }

    public DateTime EndDate { get; set; }

    public List<Pair<LeagueAttackPrizeKey, ItemSet>> AttackPrizes { get; set; } = [];

    public List<Pair<LeagueDailyPrizeKey, ItemSet>> DailyPrizes { get; set; } = [];

    public decimal AverageLeagueRate { get; set; }

    public bool IsPlayable => StartDate <= TimeService.UtcNow && !IsEnd;

    public bool IsEnd => EndDate <= TimeService.UtcNow;
}

/// <summary>One member of a group.</summary>
[WireType]
public class LeagueMatchingUser
{
    /// <summary>The member, with the rating and class that he had when the group started.</summary>
    public LeagueUser LeagueUser { get; set; } = new();

    public int Point { get; set; }

    /// <summary>Place in the group, from 1.</summary>
    public int RankingOrder { get; set; }

    /// <summary>Average destruction by the member's attacks. In percent, like <see cref="AverageDefendedBrokenRate"/>.</summary>
    public decimal AverageAttackedBrokenRate { get; set; }

    public decimal AverageDefendedBrokenRate { get; set; }

    /// <summary>Average duration of the member's attacks in seconds; -1 without any attack.</summary>
    public int AverageBattleTime { get; set; }

    /// <summary>Sum of the destruction by the member's attacks, in percent.</summary>
    public int TotalBrokenRate { get; set; }

    public int ChangeLeagueRate { get; set; }

    /// <summary>Number of attacks that the member has left.</summary>
    public int AttackCount { get; set; }

    public int DefendedCount { get; set; }

    /// <summary>The player's own prize, if he can collect it now; otherwise null or empty.</summary>
    public ItemSet? PrizeItemSet { get; set; }

    /// <summary>Whether the member has attacks left, not whether he can be attacked.</summary>
    public bool IsAttackable => AttackCount > 0;
}

/// <summary>The key for attack prizes, which depend on the class.</summary>
[WireType]
public record struct LeagueAttackPrizeKey
{
    public LeagueClass LeagueClass;

    public override readonly int GetHashCode() => (int)LeagueClass;
}

/// <summary>The key for the prizes of the final ranking, which depend on the class and on a range of places.</summary>
[WireType]
public record struct LeagueDailyPrizeKey
{
    private const int CLASS_HASH_FACTOR = 1_000_000;
    private const int ORDER_HASH_FACTOR = 1_000;

    public LeagueClass LeagueClass;
    public int RankingOrderLow;
    public int RankingOrderHigh;

    public override readonly int GetHashCode() => (int)LeagueClass * CLASS_HASH_FACTOR + RankingOrderLow * ORDER_HASH_FACTOR + RankingOrderHigh;
}
