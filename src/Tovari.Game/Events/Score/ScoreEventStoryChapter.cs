namespace Tovari;

/// <summary>A score event with its courses.</summary>
[WireType]
public partial class ScoreEventStoryChapter
{
    /// <summary>Stages of a course.</summary>
    public const int STAGE_COUNT = 3;

    public ScoreEventBonusSetting ScoreBonusSetting { get; private set; } = new();

    public ScoreEventGradeSetting GradeSetting { get; private set; } = new();

    /// <param name="subId">The stage's place in the event, course after course.</param>
    public ScoreEventCourseRank GetCourseRankByStageSubId(int subId) => (ScoreEventCourseRank)(subId / STAGE_COUNT + 1);

    /// <summary>From 1 within its course.</summary>
    public int GetStoryNumberByStageSubId(int subId) => subId % STAGE_COUNT + 1;
}
