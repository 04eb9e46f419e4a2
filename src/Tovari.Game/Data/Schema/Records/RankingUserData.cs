namespace Tovari;

/// <summary>One row of a ranking.</summary>
public abstract class RankingUserData
{
    /// <summary>1 for the best.</summary>
    public int Rank { get; set; }

    public long UserId { get; set; }

    public int LeaderCardTypeId { get; set; }

    public string? UserName { get; set; }
}
