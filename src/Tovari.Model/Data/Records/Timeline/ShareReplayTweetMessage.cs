namespace Tovari;

/// <summary>A battle shared by one who fought it.</summary>
public class ShareReplayTweetMessage : TweetMessage, IEqualableReplayVersion
{
    /// <summary>How long a player waits before sharing the next one.</summary>
    public const int REQUEST_SPAN_MINUTES = 30;

    public ShareReplayTweetMessage()
    {
    }

    public ShareReplayTweetMessage(long userId, string name, CardType leaderCardType) : base(userId, name, leaderCardType)
    {
    }

    public BattleHistoryType HistoryType { get; set; }

    public BattleKind Kind { get; set; }

    public string? BattleTargetName { get; set; }

    public int StarCount { get; set; }

    public int BreakPercent { get; set; }

    public int GetTrophy { get; set; }

    public long ReplayId { get; set; }

    public int ReplayVersion { get; set; }

    public int BuildVersionAndroid { get; set; }

    public int BuildVersionIOS { get; set; }
}
