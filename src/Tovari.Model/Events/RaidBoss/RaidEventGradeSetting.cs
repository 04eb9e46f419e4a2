namespace Tovari;

/// <summary>The grades of a raid. Each fort has a ladder of its own.</summary>
[WireType]
public class RaidEventGradeSetting
{
    private readonly Dictionary<int, ScoreEventGradeInfo> stageGradeInfos = [];

    public void AddStageInfo(int stageId, ScoreEventGrade grade, long minBattleScore, long gradeBonusScore)
    {
        if (!stageGradeInfos.TryGetValue(stageId, out var info))
            stageGradeInfos[stageId] = info = new();
        info.Set(grade, minBattleScore, gradeBonusScore);
    }

    /// <summary>None when the raid has no ladder for the fort.</summary>
    public ScoreEventGradeInfo? GetStageInfo(int stageId) => stageGradeInfos.GetValueOrDefault(stageId);

    public override string ToString() => string.Join('\n', stageGradeInfos.Select(static entry => $"stage[{entry.Key}]\n{entry.Value}"));
}
