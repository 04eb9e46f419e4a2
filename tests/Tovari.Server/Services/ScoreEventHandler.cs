/*
 * Lets users play the courses of score events and look at rankings and replays. Calls that change
 * a record go through Change, which checks the event, applies the change and saves, in this order.
 * Refusals reach the client as exceptions, so the Boolean results are only ever true. Rankings,
 * replays and retirements are left to ScoreCourses.
 */
namespace Tovari.Server;

/// <summary>Handles runs and rankings of score events.</summary>
public class ScoreEventHandler : ServiceHandler, ScoreEventService
{
    private ScoreCourses Courses => new(Server);

    /// <summary>
    /// Needs only a released chapter, while changes need a playable one. The rivals play before the
    /// record is read.
    /// </summary>
    public ScoreEventPlayer GetPlayer(int eventId)
    {
        Check(eventId, static chapter => chapter.IsReleased());
        new Rivals(Server).PlayEvent(eventId);
        return Courses.GetPlayer(Account, eventId);
    }

    public bool StartCourse(int eventId, ScoreEventCourseRank rank, int rngSeed) => Change(eventId, record => record.StartCourse(rank, rngSeed));

    /// <summary>
    /// Retiring goes through ScoreCourses with the whole account, so the record that Change passes
    /// is ignored.
    /// </summary>
    public bool RetireCourse(int eventId) => Change(eventId, _ => Courses.RetireCourse(Account, eventId));

    public bool ContinueCourse(int eventId) => Change(eventId, static record => record.ContinueCourse());

    public bool RecoveryChallengeResource(int eventId) => Change(eventId, record => ThrowIfNotRefilled(record.TryRecoveryChallengeResource(Player)));

    public bool RecoveryChallengeResourceByItem(int eventId, int itemTypeId)
        => Change(eventId, record => ThrowIfNotRefilled(record.TryRecoveryChallengeResource(Player, itemTypeId)));

    /// <summary>
    /// Null stands for no restriction to certain users; the ranking of friends passes a set of ids
    /// instead.
    /// </summary>
    public ScoreEventRankingData GetRankingData(int eventId, ScoreEventRankingType type) => Courses.GetRanking(eventId, type, Account.Id, null);

    /// <summary>The ranking includes the user himself.</summary>
    public ScoreEventRankingData GetFriendRankingData(int eventId, ScoreEventRankingType type)
        => Courses.GetRanking(eventId, type, Account.Id, new Friendships(Server).GetFriendIds(Account.Id).Append(Account.Id).ToHashSet());

    public ScoreEventReplayData GetScoreEventReplayData(long userId, long courseResultId) => Courses.GetReplays(userId, courseResultId);

    /// <summary>
    /// An id without a chapter is refused with the same message as a chapter that isn't open. The
    /// caller chooses what counts as open.
    /// </summary>
    private static void Check(int eventId, Func<ScoreEventStoryChapter, bool> isOpen)
    {
        if (Master<ScoreEventStoryChapter>.GetOrDefault(eventId) is not { } chapter || !isOpen(chapter))
            throw new VokCommonException("このイベントは開催されていません。");
    }

    /// <summary>
    /// Turns a refusal into an exception, so that Change stops before it saves.
    /// </summary>
    private static void ThrowIfNotRefilled(bool isRefilled)
    {
        if (!isRefilled)
            throw new VokServiceException("The user can't pay for the refill of the challenge resource, or the item can't refill it");
    }

    /// <summary>Changes the user's record of the event. <paramref name="change"/> throws an exception if the change isn't allowed.</summary>
    private bool Change(int eventId, Action<ScoreEventPlayer> change)
    {
        // The check comes first, so that a closed event never touches the player's record.
        Check(eventId, static chapter => chapter.IsPlayable());
        change(Player.GetScoreEvent(eventId));
        Save();
        return true;
    }
}
