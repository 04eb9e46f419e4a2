namespace Tovari;

/// <summary>A post with the replay of a battle, shared by one of the two players.</summary>
public class ShareReplayTweetMessage : TweetMessage, IEqualableReplayVersion
{
    /// <summary>Time that a player has to wait before he can share the next replay.</summary>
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

    /// <summary>Points that the attacker won or lost: league points in a league battle, otherwise trophies.</summary>
    public int GetTrophy { get; set; }

    public long ReplayId { get; set; }

    public int ReplayVersion { get; set; }

    public int BuildVersionAndroid { get; set; }

    public int BuildVersionIOS { get; set; }
}
