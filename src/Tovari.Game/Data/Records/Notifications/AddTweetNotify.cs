namespace Tovari;

/// <summary>Somebody posted on a timeline.</summary>
[WireType]
public class AddTweetNotify
{
    public TweetMessage? TweetMessage { get; set; }
}
