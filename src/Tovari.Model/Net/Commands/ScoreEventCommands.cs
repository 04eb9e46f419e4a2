namespace Tovari;

[WireType]
public class ScoreEventGetPlayerCommand(int eventId) : ServiceFunctionCommand<ScoreEventPlayer, ScoreEventService>
{
    private readonly int eventId = eventId;

    public override ScoreEventPlayer Execute(ScoreEventService service) => service.GetPlayer(eventId);
}

[WireType]
public class ScoreEventStartCourseCommand(int eventId, ScoreEventCourseRank rank, int rngSeed) : ServiceFunctionCommand<bool, ScoreEventService>
{
    private readonly int eventId = eventId;
    private readonly ScoreEventCourseRank rank = rank;
    private readonly int rngSeed = rngSeed;

    public override bool Execute(ScoreEventService service) => service.StartCourse(eventId, rank, rngSeed);
}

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
