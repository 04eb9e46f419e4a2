namespace Tovari;

/// <summary>All that the league's screens show.</summary>
[WireType]
public class LeagueCurrentData
{
    public EventSeason? Season { get; set; }

    /// <summary>Null while the player has no group.</summary>
    public LeagueMatching? Matching { get; set; }

    /// <summary>In one group, as is the next one.</summary>
    public int MaxAttackCount { get; set; }

    public int MaxDefendCount { get; set; }

    public ClassRatingList<LeagueClass>? ClassRates { get; set; }

    public LeagueUser LeagueUser { get; set; } = new();

    public bool IsMaintenance { get; set; }

    /// <summary>The last group whose result the player should see; not above 0 for none.</summary>
    public long PrizeMatchingUserId { get; set; }
}

[WireType]
public class LeagueCountData
{
    public int AttackCount { get; set; }
}

[WireType]
public class LeagueUser
{
    public long UserId { get; set; }

    public int LeaderCardTypeId { get; set; }

    public string? Name { get; set; }

    public int LeagueRate { get; set; }

    public LeagueClass LeagueClass { get; set; }

    /// <summary>Null for those at the top.</summary>
    public LeagueClass? NextLeagueClass { get; set; }

    public int BestLeagueRate { get; set; }
}

/// <summary>How one past group ended for the player.</summary>
[WireType]
public class LeagueHistorySummary
{
    public long MatchingUserId { get; set; }

    public DateTime StartDate { get; set; }

    public DateTime EndDate { get; set; }

    public int StartLeagueRate { get; set; }

    public int EndLeagueRate { get; set; }

    public LeagueClass LeagueClass { get; set; }

    public int RankingOrder { get; set; }

    /// <summary>The player has had its prize.</summary>
    public bool ReceiveDailyPrize { get; set; }
}
