namespace Tovari;

/// <summary>A group of players who attack each other for some days.</summary>
[WireType]
public class LeagueMatching
{
    public EventSeason? Season { get; set; }

    /// <summary>By their ids, the player among them.</summary>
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
    /// <summary>As he was when the group began.</summary>
    public LeagueUser LeagueUser { get; set; } = new();

    public int Point { get; set; }

    /// <summary>1 is the top.</summary>
    public int RankingOrder { get; set; }

    /// <summary>In percent, as is the next.</summary>
    public decimal AverageAttackedBrokenRate { get; set; }

    public decimal AverageDefendedBrokenRate { get; set; }

    /// <summary>In seconds; -1 for none.</summary>
    public int AverageBattleTime { get; set; }

    /// <summary>In percent.</summary>
    public int TotalBrokenRate { get; set; }

    public int ChangeLeagueRate { get; set; }

    /// <summary>How many attacks are left.</summary>
    public int AttackCount { get; set; }

    public int DefendedCount { get; set; }

    /// <summary>What is still to be received.</summary>
    public ItemSet? PrizeItemSet { get; set; }

    public bool IsAttackable => AttackCount > 0;
}

/// <summary>What an attack pays by class.</summary>
[WireType]
public record struct LeagueAttackPrizeKey
{
    public LeagueClass LeagueClass;

    public override readonly int GetHashCode() => (int)LeagueClass;
}

/// <summary>What a band of places pays by class.</summary>
[WireType]
public record struct LeagueDailyPrizeKey
{
    private const int CLASS_STEP = 1_000_000;
    private const int ORDER_STEP = 1_000;

    public LeagueClass LeagueClass;
    public int RankingOrderLow;
    public int RankingOrderHigh;

    public override readonly int GetHashCode() => (int)LeagueClass * CLASS_STEP + RankingOrderLow * ORDER_STEP + RankingOrderHigh;
}
