namespace Tovari;

/// <summary>Posts a message on the timeline. A message of the type Reinforcement requests units for the reinforcement castle.</summary>
[WireType]
public class TweetCommand : ServiceFunctionCommand<TweetResult, TweetService>
{
    private readonly string message;
    private readonly TweetType tweetType;
    private readonly long targetUserId;

    /// <param name="targetUserId">−1 for all friends.</param>
    public TweetCommand(string message, TweetType tweetType, long targetUserId)
        => (this.message, this.tweetType, this.targetUserId) = (message, tweetType, targetUserId);

    public override TweetResult Execute(TweetService service) => service.Tweet(message, tweetType, targetUserId);
}

public enum TweetResultDetail : byte
{
    Success,
    TextLengthIsMax,
    RequestReinforcementIsFailedBecauseLastDate,

    /// <summary>The player's reinforcement castle is full.</summary>
    RequestReinforcementIsFailedBecauseMaxCount,

    ShareIsFailedBecauseLastDate,
}

[WireType]
public class TweetResult
{
    /// <summary>The post as stored by the server; null if the server has refused it.</summary>
    public TweetMessage? Tweet { get; set; }

    public TweetResultDetail Detail { get; set; }

    /// <summary>In ticks, in UTC.</summary>
    public long CreateDate { get; set; }
}

[WireType]
public class GetTimeLineCommand(long userId) : ServiceFunctionCommand<List<TweetMessage>, TweetService>
{
    /// <summary>The maximum number of posts in a response.</summary>
    public const int SHOW_LIMIT = 100;

    private readonly long userId = userId;

    public override List<TweetMessage> Execute(TweetService service) => service.GetTimeLine(userId);
}

[WireType]
public class ReadTweetCommand(List<long> tweetIds) : ServiceFunctionCommand<int, TweetService>
{
    private readonly List<long> tweetIds = tweetIds;

    public override int Execute(TweetService service)
    {
        service.ReadTweet(tweetIds);
        return 0;
    }
}

/// <summary>Posts the replay of a battle from the player's history.</summary>
[WireType]
public class ShareReplayCommand(string message, long historyId) : ServiceFunctionCommand<TweetResult, TweetService>
{
    private readonly string message = message;
    private readonly long historyId = historyId;

    public override TweetResult Execute(TweetService service) => service.ShareReplay(message, historyId);
}
