namespace Tovari;

/// <summary>The grades of a score event. Each stage of each course has a ladder of its own.</summary>
[WireType]
public class ScoreEventGradeSetting
{
    private readonly ScoreEventGradeInfo?[][] stageGradeInfos =
        [.. Enum.GetValues<ScoreEventCourseRank>().Select(static _ => new ScoreEventGradeInfo?[ScoreEventStoryChapter.STAGE_COUNT])];

    /// <param name="stageNum">From 1.</param>
    public void AddStageInfo(ScoreEventCourseRank courseRank, int stageNum, ScoreEventGrade grade, long minBattleScore, long gradeBonusScore)
        => (stageGradeInfos[(int)courseRank - 1][stageNum - 1] ??= new ScoreEventGradeInfo()).Set(grade, minBattleScore, gradeBonusScore);

    /// <summary>None when the event has no ladder for the stage.</summary>
    /// <param name="stageNum">From 1.</param>
    public ScoreEventGradeInfo? GetStageInfo(ScoreEventCourseRank courseRank, int stageNum) => stageGradeInfos[(int)courseRank - 1][stageNum - 1];
}
