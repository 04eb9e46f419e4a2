namespace Tovari;

/// <summary>A complete news item. Its id is only unique among news of the same type.</summary>
[WireType]
public class News(NewsType newsType, long newsId)
{
    public long NewsId { get; set; } = newsId;

    public NewsType NewsType { get; set; } = newsType;

    public string? Title { get; set; }

    public string? SummaryMessage { get; set; }

    public string? Message { get; set; }

    public DateTime CreatedDate { get; set; }

    /// <summary>Whether players who registered after the publication see the news as well.</summary>
    public bool IsEnablePreviousUserRegistered { get; set; }

    /// <summary>Returns a copy. In the case of a <see cref="RewardNews"/>, it shares the reward with the original.</summary>
    public News Clone() => (News)MemberwiseClone();

    public bool IsEnable(DateTime userRegisteredDate) => IsEnablePreviousUserRegistered || CreatedDate >= userRegisteredDate;
}

public enum NewsType : byte
{
    /// <summary>News for all players.</summary>
    Official,

    /// <summary>News for a single player.</summary>
    User,
}

/// <summary>An entry of the news list.</summary>
[WireType]
public class NewsSummary
{
    public NewsType NewsType { get; set; }

    public long NewsId { get; set; }

    public string? Title { get; set; }

    public string? Summary { get; set; }

    public DateTime CreatedDate { get; set; }

    public bool IsRewardNews { get; set; }

    public bool IsAlreadyObtained { get; set; }

    /// <summary>The reward, which the list shows instead of the summary; null to show the summary.</summary>
    public ItemSet? RewardItemSet { get; set; }
}
