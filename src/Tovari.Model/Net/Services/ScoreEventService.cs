namespace Tovari;

public interface ScoreEventService : Service
{
    ScoreEventPlayer GetPlayer(int eventId);

    bool StartCourse(int eventId, ScoreEventCourseRank rank, int rngSeed);

    bool RetireCourse(int eventId);

    bool ContinueCourse(int eventId);

    bool RecoveryChallengeResource(int eventId);

    bool RecoveryChallengeResourceByItem(int eventId, int itemTypeId);
}
