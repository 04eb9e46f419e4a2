namespace Tovari;

/// <summary>A player's place in the ranking of an event.</summary>
public abstract class EventRankingUserData(int rank, int leaderCardTypeId, long userId, string? userName, long score, long courseResultId)
    : RankingUserData(rank, leaderCardTypeId, userId, userName)
{
    public long Score { get; set; } = score;

    /// <summary>The run that made the score; its replays are asked for by this number. Always 0 in raids, which have no courses.</summary>
    public long CourseResultId { get; set; } = courseResultId;
}
