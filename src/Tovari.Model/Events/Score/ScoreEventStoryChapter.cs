namespace Tovari;

/// <summary>A score event with its courses.</summary>
[WireType]
public partial class ScoreEventStoryChapter : IEventMaster, IEndDate
{
    /// <summary>Stages of a course.</summary>
    public const int STAGE_COUNT = 3;

    public int Id { get; private set; }

    public string Title { get; private set; } = "";

    public DateTime ReleaseDate { get; private set; }

    public DateTime EndDate { get; private set; }

    /// <summary>The scenes of the event: first its prologue, last its epilogue.</summary>
    public List<int> StoryIds { get; private set; } = [];

    public int PrologueStoryId => StoryIds[0];

    public int ReleaseCastleLevel => 1;

    public string UITexturesFolderName => "EventImages";

    public ScoreEventBonusSetting ScoreBonusSetting { get; private set; } = new();

    public ScoreEventGradeSetting GradeSetting { get; private set; } = new();

    /// <param name="subId">The stage's place in the event, course after course.</param>
    public ScoreEventCourseRank GetCourseRankByStageSubId(int subId) => (ScoreEventCourseRank)(subId / STAGE_COUNT + 1);

    public void CreateMainUI() => throw new NotImplementedException();

    /// <summary>From 1 within its course.</summary>
    public int GetStoryNumberByStageSubId(int subId) => subId % STAGE_COUNT + 1;
}
