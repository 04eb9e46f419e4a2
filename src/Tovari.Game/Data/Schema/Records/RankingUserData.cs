namespace Tovari;

/// <summary>One row of a ranking.</summary>
public abstract class RankingUserData(int rank, int leaderCardTypeId, long userId, string? userName)
{
    /// <summary>1 for the best.</summary>
    public int Rank { get; set; } = rank;

    public long UserId { get; set; } = userId;

    public int LeaderCardTypeId { get; set; } = leaderCardTypeId;

    public string? UserName { get; set; } = userName;
}
