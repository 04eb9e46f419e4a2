/*
 * Answers requests about friends, messages, news and the timeline with empty lists or 0, without
 * reading any state.
 */
namespace Tovari.Server;

public class FriendDesk : Desk, FriendService
{
    public List<FriendInfo> GetFriends() => [];

    public int GetSentFriendRequestsCount() => 0;
}

public class DirectMessageDesk : Desk, DirectMessageService
{
    public DirectMessage[] GetDirectMessages() => [];
}

public class NewsDesk : Desk, NewsService
{
    public List<NewsSummary> GetNewsList() => [];
}

public class TweetDesk : Desk, TweetService
{
    public TweetResult Tweet(string message, TweetType tweetType, long targetUserId) => throw new NotImplementedException();

    public List<TweetMessage> GetTimeLine(long userId) => [];
}

public class ReinforcementDesk : Desk, ReinforcementService
{
    /// <summary>
    /// Does nothing, so a call succeeds without any notification being sent.
    /// </summary>
    public void SendEnableReinforcementNotify()
    {
    }
}
