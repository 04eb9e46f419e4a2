namespace Tovari;

/// <summary>A post on a timeline.</summary>
[WireType]
public class TweetMessage
{
    /// <summary>Value of <see cref="TargetUserId"/> for a post to all friends.</summary>
    public const long TARGET_ALL = -1;

    public TweetMessage()
    {
    }

    public TweetMessage(long userId, string name, CardType leaderCardType)
    {
        UserId = userId;
        Name = name;
        LeaderCardTypeId = leaderCardType.Id;
    }

    public long Id { get; set; }

    public string? Message { get; set; }

    public TweetType TweetType { get; set; }

    public DateTime CreatedDate { get; set; }

    /// <summary>Id of the author.</summary>
    public long UserId { get; private set; }

    public string? Name { get; private set; }

    public int LeaderCardTypeId { get; private set; }

    public long TargetUserId { get; set; }

    public string? TargetUserName { get; set; }

    /// <summary>Ids of the players on whose timelines the post appears; null for all players.</summary>
    public List<long>? TimeLineOwnerIds { get; set; }

    public bool IsRead { get; set; }

    public virtual bool IsVisible => true;

    public bool IsTargetAll() => TargetUserId == TARGET_ALL;
}

public enum TweetType : byte
{
    Default,

    /// <summary>Requests reinforcements.</summary>
    Reinforcement,
    ShareReplay,

    /// <summary>The message is the id of a stamp.</summary>
    Stamp,
}

public class TweetTypeComparer : IEqualityComparer<TweetType>
{
    public static readonly TweetTypeComparer Instance = new();

    public bool Equals(TweetType x, TweetType y) => x == y;

    public int GetHashCode(TweetType obj) => (int)obj;
}

public static class TweetTypeExtension
{
    /// <summary>Returns whether the server notifies the author, too, when he adds a post of this type.</summary>
    public static bool IsNeedNotifyForMyself(this TweetType type) => type != TweetType.Default;
}
