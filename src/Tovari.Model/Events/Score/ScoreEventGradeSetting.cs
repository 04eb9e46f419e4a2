namespace Tovari;

/// <summary>The grades of a score event. Each stage and each course has its own thresholds.</summary>
[WireType]
public class ScoreEventGradeSetting
{
    private readonly ScoreEventGradeInfo?[][] stageGradeInfos =
        [.. Enum.GetValues<ScoreEventCourseRank>().Select(static _ => new ScoreEventGradeInfo?[ScoreEventStoryChapter.STAGE_COUNT])];

    private readonly ScoreEventGradeInfo?[] courseGradeInfos = new ScoreEventGradeInfo?[Enum.GetValues<ScoreEventCourseRank>().Length];

    /// <param name="stageNum">From 1.</param>
    public void AddStageInfo(ScoreEventCourseRank courseRank, int stageNum, ScoreEventGrade grade, long minBattleScore, long gradeBonusScore)
        => (stageGradeInfos[(int)courseRank - 1][stageNum - 1] ??= new ScoreEventGradeInfo()).Set(grade, minBattleScore, gradeBonusScore);

    /// <summary>Adds a grade for the total score of a course.</summary>
    public void AddCourseInfo(ScoreEventCourseRank courseRank, ScoreEventGrade grade, long minBattleScore, long gradeBonusScore)
        => (courseGradeInfos[(int)courseRank - 1] ??= new ScoreEventGradeInfo()).Set(grade, minBattleScore, gradeBonusScore);

    /// <summary>Returns the grades of a stage; null if the event has none for it.</summary>
    /// <param name="stageNum">From 1.</param>
    public ScoreEventGradeInfo? GetStageInfo(ScoreEventCourseRank courseRank, int stageNum) => stageGradeInfos[(int)courseRank - 1][stageNum - 1];

    /// <summary>Returns the grades of a course; null if the event has none for it.</summary>
    public ScoreEventGradeInfo? GetCourseInfo(ScoreEventCourseRank courseRank) => courseGradeInfos[(int)courseRank - 1];

    public override string ToString() => string.Join('\n', Enum.GetValues<ScoreEventCourseRank>().Select(rank =>
    {
        var stages = stageGradeInfos[(int)rank - 1].Select(static (info, i) => $"\n  stage[{i + 1}]\n{info}");
        return $"courseRank[{rank}]\n{string.Concat(stages)}\n  final\n{GetCourseInfo(rank)}";
    }));
}
