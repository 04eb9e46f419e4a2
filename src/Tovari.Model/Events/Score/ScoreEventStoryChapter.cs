namespace Tovari;

/// <summary>A score event with its courses.</summary>
[WireType]
public class ScoreEventStoryChapter : IEventMaster, IEndDate, IStoryChapter
{
    /// <summary>Number of stages in a course.</summary>
    public const int STAGE_COUNT = 3;

    public const int COURSE_MAX_STAR = STAGE_COUNT * CampaignData.STARS_PER_STAGE;

    /// <summary>Time after the end of the event in which the rankings are calculated.</summary>
    public static readonly TimeSpan AGGREGATE_TIME_SPAN = TimeSpan.FromMinutes(10);

    /// <summary>Opens the event's main screen. Set by the game, because the model can't reference screens.</summary>
    public static Action<ScoreEventStoryChapter>? MainUICreator { get; set; }

    public int Id { get; set; }

    public string Title { get; set; } = "";

    /// <summary>The stages of each course in the order of play, easiest course first.</summary>
    public ScoreEventStory[][] Stories { get; set; } = [];

    public DateTime ReleaseDate { get; set; }

    public DateTime EndDate { get; set; }

    public DateTime CloseDate { get; set; }

    /// <summary>Prizes by the total event points that they require.</summary>
    public Dictionary<long, List<ItemSet>> PointPrizes { get; set; } = [];

    public IntRangeDictionary<List<ItemSet>> TotalPointRankingPrizes { get; set; } = new();

    public IntRangeDictionary<List<ItemSet>> HighScoreRankingPrizes { get; set; } = new();

    public ScoreEventBonusSetting ScoreBonusSetting { get; set; } = new();

    public ScoreEventGradeSetting GradeSetting { get; set; } = new();

    /// <summary>Ids of the event's stories. The first is the prologue, the last the epilogue.</summary>
    public List<int> StoryIds { get; set; } = [];

    public int PrologueStoryId => StoryIds[0];

    public int EpilogueStoryId => StoryIds[^1];

    public TimeSpan AggregateTimeSpan => AGGREGATE_TIME_SPAN;

    public string UITexturesFolderName => "EventImages";

    public int ReleaseCastleLevel => 1;

    /// <summary>Clear times never count in a score event.</summary>
    DateTime IStoryChapter.ClearTimeRewardReleaseDateTime => DateTime.MaxValue;

    IReadOnlyList<IStoryStage> IStoryChapter.Stages => [.. Stories.SelectMany(static course => course)];

    public void CreateMainUI() => MainUICreator!(this);

    public ScoreEventStory[] GetStories(ScoreEventCourseRank rank) => Stories[(int)rank - 1];

    /// <param name="subId">Index of the stage among all stages of the event.</param>
    public ScoreEventStory GetStoryByStageSubId(int subId) => Stories[subId / STAGE_COUNT][subId % STAGE_COUNT];

    /// <inheritdoc cref="GetStoryByStageSubId"/>
    public ScoreEventCourseRank GetCourseRankByStageSubId(int subId) => (ScoreEventCourseRank)(subId / STAGE_COUNT + 1);

    /// <summary>Returns the stage's position in its course, from 1.</summary>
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

    /// <summary>Id of the card whose picture represents the stage.</summary>
    public int VisualCardId { get; set; }

    public string Title { get; set; } = "";

    public MapElementMasterType MapElementMasterType { get; set; }

    public StoryMedalReward[] MedalRewards { get; set; } = [];

    public ClearTimeReward[] ClearTimeRewards { get; set; } = [];
}
