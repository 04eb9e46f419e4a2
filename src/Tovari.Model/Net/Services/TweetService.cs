/*
 * Tweet calls that clients make after the login, by sending commands through a
 * TweetServiceExecutor.
 */
namespace Tovari;

public interface TweetService : Service
{
    TweetResult Tweet(string message, TweetType tweetType, long targetUserId);

    TweetResult ShareReplay(string message, long historyId);

    List<TweetMessage> GetTimeLine(long userId);

    void ReadTweet(List<long> tweetIds);
}
