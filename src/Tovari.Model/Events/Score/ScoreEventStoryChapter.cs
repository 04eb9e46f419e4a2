namespace Tovari;

/// <summary>A score event with its courses.</summary>
[WireType]
public class ScoreEventStoryChapter : IEventMaster, IEndDate, IStoryChapter
{
    /// <summary>Stages of a course.</summary>
    public const int STAGE_COUNT = 3;

    public const int COURSE_MAX_STAR = STAGE_COUNT * CampaignData.STARS_PER_STAGE;

    public static readonly TimeSpan AGGREGATE_TIME_SPAN = TimeSpan.FromMinutes(10);

    /// <summary>The views set it: rules don't know screens.</summary>
    public static Action<ScoreEventStoryChapter>? MainUICreator { get; set; }

    public int Id { get; set; }

    public string Title { get; set; } = "";

    /// <summary>By course, from the easiest, in the order of play.</summary>
    public ScoreEventStory[][] Stories { get; set; } = [];

    public DateTime ReleaseDate { get; set; }

    public DateTime EndDate { get; set; }

    public DateTime CloseDate { get; set; }

    /// <summary>By the points of the whole event that they take.</summary>
    public Dictionary<long, List<ItemSet>> PointPrizes { get; set; } = [];

    public IntRangeDictionary<List<ItemSet>> TotalPointRankingPrizes { get; set; } = new();

    public IntRangeDictionary<List<ItemSet>> HighScoreRankingPrizes { get; set; } = new();

    public ScoreEventBonusSetting ScoreBonusSetting { get; set; } = new();

    public ScoreEventGradeSetting GradeSetting { get; set; } = new();

    /// <summary>The scenes of the event: first its prologue, last its epilogue.</summary>
    public List<int> StoryIds { get; set; } = [];

    public int PrologueStoryId => StoryIds[0];

    public int EpilogueStoryId => StoryIds[^1];

    public TimeSpan AggregateTimeSpan => AGGREGATE_TIME_SPAN;

    public string UITexturesFolderName => "EventImages";

    public int ReleaseCastleLevel => 1;

    /// <summary>Never: points count here, and not the time.</summary>
    DateTime IStoryChapter.ClearTimeRewardReleaseDateTime => DateTime.MaxValue;

    IReadOnlyList<IStoryStage> IStoryChapter.Stages => [.. Stories.SelectMany(static course => course)];

    public void CreateMainUI() => MainUICreator!(this);

    public ScoreEventStory[] GetStories(ScoreEventCourseRank rank) => Stories[(int)rank - 1];

    /// <param name="subId">The stage's place in the event, course after course.</param>
    public ScoreEventStory GetStoryByStageSubId(int subId) => Stories[subId / STAGE_COUNT][subId % STAGE_COUNT];

    /// <inheritdoc cref="GetStoryByStageSubId"/>
    public ScoreEventCourseRank GetCourseRankByStageSubId(int subId) => (ScoreEventCourseRank)(subId / STAGE_COUNT + 1);

    /// <summary>From 1 within its course.</summary>
    public int GetStoryNumberByStageSubId(int subId) => subId % STAGE_COUNT + 1;
}

/// <summary>One stage of a course.</summary>
[WireType]
public class ScoreEventStory : IStoryStage
{
    public int Id { get; set; }

    public int ChapterId { get; set; }

    public ScoreEventCourseRank CourseRank { get; set; }

    public int StoryNumber { get; set; }

    /// <summary>The card whose picture stands for the stage.</summary>
    public int VisualCardId { get; set; }

    public string Title { get; set; } = "";

    public MapElementMasterType MapElementMasterType { get; set; }

    public StoryMedalReward[] MedalRewards { get; set; } = [];

    public ClearTimeReward[] ClearTimeRewards { get; set; } = [];
}
