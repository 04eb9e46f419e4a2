namespace Tovari;

/// <summary>A request for reinforcements.</summary>
public class ReinfTweetMessage : TweetMessage
{
    public ReinfTweetMessage()
    {
    }

    public ReinfTweetMessage(long userId, string name, CardType leaderCardType, int sentCount) : base(userId, name, leaderCardType)
    {
        UpdateCostsDate = TimeService.UtcNow;
        SentCount = sentCount;
    }

    /// <summary>What the asking player's reinforcement castle holds.</summary>
    public int CurrentCost { get; set; }

    public int MaxCost { get; set; }

    /// <summary>When the two costs were true; older news about them are ignored.</summary>
    public DateTime UpdateCostsDate { get; set; }

    public int SentCount { get; private set; }

    public override bool IsVisible => SentCount < 1;

    public bool IsMax => CurrentCost >= MaxCost;
}
