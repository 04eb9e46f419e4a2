/*
 * Carries a player's calls about a score event to ScoreEventService: loading the event player,
 * running courses, refilling the challenge resource, and reading rankings and replays. Each
 * command keeps its arguments in fields or properties, and Execute, which runs in the process of
 * the service, passes them on. The commands check nothing themselves and share no state, so it is
 * up to the service to refuse a call.
 */
namespace Tovari;

[WireType]
public class ScoreEventGetPlayerCommand(int eventId) : ServiceFunctionCommand<ScoreEventPlayer, ScoreEventService>
{
    /// <summary>
    /// In this initializer the name means the constructor parameter, but in Execute it means the
    /// field, so the argument travels with the command as a field.
    /// </summary>
    private readonly int eventId = eventId;

    public override ScoreEventPlayer Execute(ScoreEventService service) => service.GetPlayer(eventId);
}

[WireType]
public class ScoreEventStartCourseCommand(int eventId, ScoreEventCourseRank rank, int rngSeed) : ServiceFunctionCommand<bool, ScoreEventService>
{
    private readonly int eventId = eventId;
    private readonly ScoreEventCourseRank rank = rank;
    /// <summary>
    /// The caller picks the seed. The command draws none itself, so the service gets exactly this
    /// number.
    /// </summary>
    private readonly int rngSeed = rngSeed;

    public override bool Execute(ScoreEventService service) => service.StartCourse(eventId, rank, rngSeed);
}

/// <summary>Pays again to continue a run that the player left during a battle.</summary>
[WireType]
public class ScoreEventContinueCourseCommand(int eventId) : ServiceFunctionCommand<bool, ScoreEventService>
{
    private readonly int eventId = eventId;

    public override bool Execute(ScoreEventService service) => service.ContinueCourse(eventId);
}

[WireType]
public class ScoreEventRetireCourseCommand(int eventId) : ServiceFunctionCommand<bool, ScoreEventService>
{
    private readonly int eventId = eventId;

    public override bool Execute(ScoreEventService service) => service.RetireCourse(eventId);
}

/// <summary>Spends gems to refill the resource that the event's courses cost.</summary>
[WireType]
public class ScoreEventRecoveryChallengeResourceCommand(int eventId) : ServiceFunctionCommand<bool, ScoreEventService>
{
    private readonly int eventId = eventId;

    public override bool Execute(ScoreEventService service) => service.RecoveryChallengeResource(eventId);
}

[WireType]
public class ScoreEventRecoveryChallengeResourceByItemCommand(int eventId, int itemTypeId) : ServiceFunctionCommand<bool, ScoreEventService>
{
    private readonly int eventId = eventId;
    private readonly int itemTypeId = itemTypeId;

    public override bool Execute(ScoreEventService service) => service.RecoveryChallengeResourceByItem(eventId, itemTypeId);
}

[WireType]
public class ScoreEventGetRankingDataCommand : ServiceFunctionCommand<ScoreEventRankingData?, ScoreEventService>
{
    /// <summary>
    /// Stays −1 until the caller sets an id; Execute passes it on unchecked.
    /// </summary>
    public int EventId { get; set; } = -1;

    public ScoreEventRankingType RankingType { get; set; }

    public ScoreEventRankingFocusType FocusType { get; set; }

    /// <summary>
    /// Friends has a service call of its own. Any other focus type leads to GetRankingData, which
    /// isn't told the focus, so a new enum value would act the same until it gets a branch here.
    /// </summary>
    public override ScoreEventRankingData? Execute(ScoreEventService service) => FocusType == ScoreEventRankingFocusType.Friends
        ? service.GetFriendRankingData(EventId, RankingType)
        : service.GetRankingData(EventId, RankingType);
}

/// <summary>Gets the replays of a course that is listed in a ranking.</summary>
[WireType]
public class ScoreEventReplayDataCommand : ServiceFunctionCommand<ScoreEventReplayData, ScoreEventService>
{
    public long UserId { get; set; } = -1;

    public long CourseResultId { get; set; }

    public override ScoreEventReplayData Execute(ScoreEventService service) => service.GetScoreEventReplayData(UserId, CourseResultId);
}
