namespace Tovari;

/// <summary>The grades of a raid event. Each fort has its own thresholds.</summary>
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

    /// <summary>Returns the grades of a fort; null if the event has none for it.</summary>
    public ScoreEventGradeInfo? GetStageInfo(int stageId) => stageGradeInfos.GetValueOrDefault(stageId);

    public override string ToString() => string.Join('\n', stageGradeInfos.Select(static entry => $"stage[{entry.Key}]\n{entry.Value}"));
}
