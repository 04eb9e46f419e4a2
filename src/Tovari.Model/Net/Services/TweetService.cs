namespace Tovari;

public interface TweetService : Service
{
    TweetResult Tweet(string message, TweetType tweetType, long targetUserId);

    List<TweetMessage> GetTimeLine(long userId);
}
