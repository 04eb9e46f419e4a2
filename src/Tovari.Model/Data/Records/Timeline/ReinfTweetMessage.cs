namespace Tovari;

/// <summary>A post that requests reinforcements.</summary>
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

    /// <summary>Cost of the units that are already in the author's reinforcement castle.</summary>
    public int CurrentCost { get; set; }

    public int MaxCost { get; set; }

    /// <summary>Time of the last update of the two costs. Older updates are ignored.</summary>
    public DateTime UpdateCostsDate { get; set; }

    /// <summary>How often the reader of the post has sent units in response to it.</summary>
    public int SentCount { get; private set; }

    public override bool IsVisible => SentCount < 1;

    public bool IsMax => CurrentCost >= MaxCost;
}
