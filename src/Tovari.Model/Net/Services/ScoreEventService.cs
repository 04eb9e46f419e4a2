/*
 * Score event calls that clients make after the login, through a ScoreEventServiceExecutor.
 */
namespace Tovari;

public interface ScoreEventService : Service
{
    ScoreEventPlayer GetPlayer(int eventId);

    bool StartCourse(int eventId, ScoreEventCourseRank rank, int rngSeed);

    bool RetireCourse(int eventId);

    bool ContinueCourse(int eventId);

    bool RecoveryChallengeResource(int eventId);

    /// <summary>
    /// Null is a permitted answer. The future's Result is also null before the answer arrives or
    /// after an error, so check IsDone and Exception.
    /// </summary>
    ScoreEventRankingData? GetRankingData(int eventId, ScoreEventRankingType type);

    ScoreEventRankingData? GetFriendRankingData(int eventId, ScoreEventRankingType type);

    ScoreEventReplayData GetScoreEventReplayData(long userId, long courseResultId);

    bool RecoveryChallengeResourceByItem(int eventId, int itemTypeId);
}
