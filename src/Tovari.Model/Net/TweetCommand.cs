namespace Tovari;

/// <summary>Posts a message on the timeline. One of the type Reinforcement asks everybody for people.</summary>
[WireType]
public class TweetCommand : ServiceFunctionCommand<TweetResult, TweetService>
{
    private readonly string message;
    private readonly TweetType tweetType;
    private readonly long targetUserId;

    /// <param name="targetUserId">−1 for everybody.</param>
    public TweetCommand(string message, TweetType tweetType, long targetUserId)
        => (this.message, this.tweetType, this.targetUserId) = (message, tweetType, targetUserId);

    public override TweetResult Execute(TweetService service) => service.Tweet(message, tweetType, targetUserId);
}

public enum TweetResultDetail : byte
{
    Success,
    TextLengthIsMax,
    RequestReinforcementIsFailedBecauseLastDate,
    RequestReinforcementIsFailedBecauseMaxCount,
    ShareIsFailedBecauseLastDate,
}

[WireType]
public class TweetResult
{
    /// <summary>The post as the server keeps it.</summary>
    public TweetMessage? Tweet { get; set; }

    public TweetResultDetail Detail { get; set; }

    /// <summary>In ticks of the universal time.</summary>
    public long CreateDate { get; set; }
}
