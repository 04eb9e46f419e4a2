namespace Tovari.Battles;

/// <summary>How a stage of a score event counts battles. There it isn't stars that matter.</summary>
public class ScoreRules
{
    private readonly CampaignData.Stage stage;
    private readonly ScoreEventStoryChapter chapter;
    private readonly ScoreEventCourseRank rank;

    private ScoreRules(CampaignData.Stage stage)
    {
        (this.stage, chapter) = (stage, Master<ScoreEventStoryChapter>.Get(stage.areaId));
        rank = chapter.GetCourseRankByStageSubId(stage.subId);
    }

    private ScoreEventGradeInfo Grades => chapter.GradeSetting.GetStageInfo(rank, chapter.GetStoryNumberByStageSubId(stage.subId))!;

    /// <summary>None for a stage of another story.</summary>
    public static ScoreRules? Find(int stageId) =>
        AllStoryData.GetStageById(stageId) is { stageCategory: CampaignData.StageCategory.ScoreEvent } stage ? new(stage) : null;

    /// <summary>Lets some buildings shine.</summary>
    public void Prepare(Field field) => field.InitializeScoreEventContext(stage.areaId, stage.subId);

    public long GetScore(BattleResult battle) =>
        battle.TotalDamageScore + chapter.ScoreBonusSetting.CalculateBuildingBonusScore(rank, battle.TotalDamageScore, battle.DestroyedTimes);

    /// <summary>The middle of some battles.</summary>
    public (long Score, ScoreEventGrade Grade) GetUsual(IEnumerable<BattleResult> battles)
    {
        var scores = battles.Select(GetScore).Order().ToList();
        return (scores[scores.Count / 2], Grades.GetGradeBonus(scores[scores.Count / 2]).t1);
    }

    /// <summary>100 for the best grade.</summary>
    public double GetPoints(BattleResult battle) => 100.0 * GetScore(battle) / Grades.GetDisplayInfos()[^1].t2;
}
