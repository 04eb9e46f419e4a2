namespace Tovari;

/// <summary>A post was taken back.</summary>
[WireType]
public class RemoveTweetNotify
{
    public long TweetMessageId { get; set; }
}
