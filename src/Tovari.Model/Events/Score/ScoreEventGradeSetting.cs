namespace Tovari;

/// <summary>The grades of a score event. Each stage of each course has a ladder of its own, and so has each course.</summary>
[WireType]
public class ScoreEventGradeSetting
{
    private readonly ScoreEventGradeInfo?[][] stageGradeInfos =
        [.. Enum.GetValues<ScoreEventCourseRank>().Select(static _ => new ScoreEventGradeInfo?[ScoreEventStoryChapter.STAGE_COUNT])];

    private readonly ScoreEventGradeInfo?[] courseGradeInfos = new ScoreEventGradeInfo?[Enum.GetValues<ScoreEventCourseRank>().Length];

    /// <param name="stageNum">From 1.</param>
    public void AddStageInfo(ScoreEventCourseRank courseRank, int stageNum, ScoreEventGrade grade, long minBattleScore, long gradeBonusScore)
        => (stageGradeInfos[(int)courseRank - 1][stageNum - 1] ??= new ScoreEventGradeInfo()).Set(grade, minBattleScore, gradeBonusScore);

    /// <summary>The ladder for the points of all stages together.</summary>
    public void AddCourseInfo(ScoreEventCourseRank courseRank, ScoreEventGrade grade, long minBattleScore, long gradeBonusScore)
        => (courseGradeInfos[(int)courseRank - 1] ??= new ScoreEventGradeInfo()).Set(grade, minBattleScore, gradeBonusScore);

    /// <summary>None when the event has no ladder for the stage.</summary>
    /// <param name="stageNum">From 1.</param>
    public ScoreEventGradeInfo? GetStageInfo(ScoreEventCourseRank courseRank, int stageNum) => stageGradeInfos[(int)courseRank - 1][stageNum - 1];

    /// <summary>None when the event has no ladder for the course.</summary>
    public ScoreEventGradeInfo? GetCourseInfo(ScoreEventCourseRank courseRank) => courseGradeInfos[(int)courseRank - 1];

    public override string ToString() => string.Join('\n', Enum.GetValues<ScoreEventCourseRank>().Select(rank =>
    {
        var stages = stageGradeInfos[(int)rank - 1].Select(static (info, i) => $"\n  stage[{i + 1}]\n{info}");
        return $"courseRank[{rank}]\n{string.Concat(stages)}\n  final\n{GetCourseInfo(rank)}";
    }));
}
