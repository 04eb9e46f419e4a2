namespace Tovari;

/// <summary>An entry of the news list.</summary>
[WireType]
public class NewsSummary
{
    public NewsType NewsType { get; set; }

    public long NewsId { get; set; }

    public string? Title { get; set; }

    public string? Summary { get; set; }

    public DateTime CreatedDate { get; set; }

    public bool IsRewardNews { get; set; }

    public bool IsAlreadyObtained { get; set; }

    /// <summary>Set here, once the player has collected the reward.</summary>
    public ItemSet? RewardItemSet { get; set; }
}
