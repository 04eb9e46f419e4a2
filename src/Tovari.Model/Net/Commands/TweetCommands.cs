namespace Tovari;

[WireType]
public class GetTimeLineCommand(long userId) : ServiceFunctionCommand<List<TweetMessage>, TweetService>
{
    /// <summary>A board has no more posts.</summary>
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

/// <summary>Posts a battle of the histories for others to watch.</summary>
[WireType]
public class ShareReplayCommand(string message, long historyId) : ServiceFunctionCommand<TweetResult, TweetService>
{
    private readonly string message = message;
    private readonly long historyId = historyId;

    public override TweetResult Execute(TweetService service) => service.ShareReplay(message, historyId);
}
