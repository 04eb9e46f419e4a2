namespace Tovari;

/// <summary>The player's current state in the league, and general data about it.</summary>
[WireType]
public class LeagueCurrentData
{
    public EventSeason? Season { get; set; }

    /// <summary>The player's current group; null if he has none.</summary>
    public LeagueMatching? Matching { get; set; }

    /// <summary>Maximum number of attacks by each member of a group.</summary>
    public int MaxAttackCount { get; set; }

    public int MaxDefendCount { get; set; }

    public ClassRatingList<LeagueClass>? ClassRates { get; set; }

    public LeagueUser LeagueUser { get; set; } = new();

    public bool IsMaintenance { get; set; }

    /// <summary>Id of the player's last finished group; 0 or less for none.</summary>
    public long PrizeMatchingUserId { get; set; }
}

[WireType]
public class LeagueCountData
{
    /// <summary>Number of attacks that the player has left in his group.</summary>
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

    /// <summary>The next higher class; null in the highest one.</summary>
    public LeagueClass? NextLeagueClass { get; set; }

    public int BestLeagueRate { get; set; }
}

/// <summary>The player's result in a past group.</summary>
[WireType]
public class LeagueHistorySummary
{
    /// <summary>Id of the group, not of a user.</summary>
    public long MatchingUserId { get; set; }

    public DateTime StartDate { get; set; }

    public DateTime EndDate { get; set; }

    public int StartLeagueRate { get; set; }

    public int EndLeagueRate { get; set; }

    public LeagueClass LeagueClass { get; set; }

    public int RankingOrder { get; set; }

    /// <summary>Whether the player has received the prize.</summary>
    public bool ReceiveDailyPrize { get; set; }
}
