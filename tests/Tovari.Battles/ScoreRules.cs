using Velmora.RaidBossEvent;

namespace Tovari.Battles;

/// <summary>Rates battles in score events and raid boss events by their score.</summary>
public class ScoreRules
{
    private readonly ScoreEventGradeInfo grades;
    private readonly Func<BattleResult, long> getBonus;

    private ScoreRules(ScoreEventGradeInfo grades, Action<Field> prepare, Func<BattleResult, long> getBonus) =>
        (this.grades, PrepareField, this.getBonus) = (grades, prepare, getBonus);

    /// <summary>Selects the bonus buildings of the stage, if the event has any.</summary>
    public Action<Field> PrepareField { get; }

    /// <summary>Returns the rules of a stage in a score event or raid boss event; null for other stages.</summary>
    public static ScoreRules? GetForStage(int stageId) => AllStoryData.GetStageById(stageId) is var stage && stage.stageCategory == CampaignData.StageCategory.ScoreEvent
        ? CreateForScoreEvent(stage)
        : stage.stageCategory == CampaignData.StageCategory.RaidBossEvent
            ? new(Master<RaidBossEventStageType>.Get(stageId).GradeInfo, static _ => { }, static _ => 0)
            : null;

    public long GetScore(BattleResult battle) => battle.TotalDamageScore + getBonus(battle);

    /// <summary>Returns the median score and its grade.</summary>
    public (long Score, ScoreEventGrade Grade) GetMedian(IEnumerable<BattleResult> battles)
    {
        var scores = battles.Select(GetScore).Order().ToList();
        return (scores[scores.Count / 2], grades.GetGradeBonus(scores[scores.Count / 2]).t1);
    }

    /// <summary>Returns the score in percent of the score for the best grade.</summary>
    public double GetPercentOfBestGrade(BattleResult battle) => 100.0 * GetScore(battle) / grades.GetDisplayInfos()[^1].t2;

    private static ScoreRules CreateForScoreEvent(CampaignData.Stage stage)
    {
        var chapter = Master<ScoreEventStoryChapter>.Get(stage.areaId);
        var rank = chapter.GetCourseRankByStageSubId(stage.subId);
        return new(
            chapter.GradeSetting.GetStageInfo(rank, chapter.GetStoryNumberByStageSubId(stage.subId))!,
            field => field.InitializeScoreEventContext(stage.areaId, stage.subId),
            battle => chapter.ScoreBonusSetting.CalculateBuildingBonusScore(rank, battle.TotalDamageScore, battle.DestroyedTimes));
    }
}
