namespace Tovari;

/// <summary>Courses from their start to their points.</summary>
public partial class ScoreEventPlayer
{
    private const string UNEXPECTED = "Unexpeceted state !!";

    public void StartCourse(ScoreEventCourseRank rank, int rngSeed)
    {
        if (CurrentCourseResult != null)
            throw new InvalidOperationException(UNEXPECTED);
        PayPlayCost();
        CurrentCourseResult = new ScoreEventCourseResult(rank, rngSeed);
    }

    /// <summary>Pays once more for a run that a server has seen break off.</summary>
    public void ContinueCourse()
    {
        if (CurrentCourseResult is not { IsNeedContinue: true } run)
        {
            throw new InvalidOperationException(
                $"{UNEXPECTED} current is null ? {CurrentCourseResult == null} : needContinue ? {CurrentCourseResult?.IsNeedContinue}");
        }
        PayPlayCost();
        run.Continue();
    }

    /// <summary>Gives the run up. What its stages have earned stays.</summary>
    public void RetireCourse()
    {
        KeepIfBest(CurrentCourseResult ?? throw new InvalidOperationException(UNEXPECTED));
        CurrentCourseResult = null;
    }

    /// <summary>Adds a battle to the run, also a lost one.</summary>
    /// <returns>Null once the event is over: nothing counts any more.</returns>
    public ScoreEventStageResult? ProcessBattleResult(Player player, int stageId, BattleResult battleResult)
    {
        var run = CurrentCourseResult ?? throw new InvalidOperationException(UNEXPECTED);
        var story = GetCurrentStory()!;
        if (story.Id != stageId)
            throw new ArgumentException($"Invalid argument  !! :{story.Id} != {stageId}");
        if (Event.IsEnd())
            return null;

        var before = TotalEventPoint;
        var bonus = Event.ScoreBonusSetting.CalculateBuildingBonusScore(run.Rank, battleResult.TeamScores.Sum(), battleResult.DestroyedTimes);
        var result = new ScoreEventStageResult(
            stageId, battleResult.CurrentStars, battleResult.BattleEndTime, battleResult.TeamCardTypeIds, battleResult.TeamCardLimitBreakCounts,
            battleResult.TeamScores, battleResult.DestroyedTimes, bonus);
        run.SetStageResult(story.StoryNumber, result);
        TotalEventPoint += Event.GradeSetting.GetStageInfo(run.Rank, story.StoryNumber)!.GetGradeBonus(result.TotalBattleScore).t2;
        if (ScoreEventStoryData.Instance.GetNextStageId(stageId) == -1)
            ProcessCourseClear(player);

        foreach (var (threshold, prizes) in GetPrizesAbove(before))
            NeedPopupPrizes.Enqueue(threshold, prizes);
        return result;
    }

    /// <summary>Hands over what the player has reached since he had so many points. A server sends it to him instead.</summary>
    public void GivePrizes(Player player, long before)
    {
        foreach (var prize in GetPrizesAbove(before).SelectMany(static entry => entry.Value))
            prize.Clone(true).Give(player, ResourceChangeReason.SCORE_EVENT_REWARD, "", -1);
    }

    /// <summary>Turns the run into points.</summary>
    public void ProcessCourseClear(Player player)
    {
        var run = CurrentCourseResult!;
        var grade = Event.GradeSetting.GetCourseInfo(run.Rank)!.GetGradeBonus(run.StageTotalBattleScore);
        run.SetEventPoint(Event.ScoreBonusSetting.CalculateCourseEventPoint(player, grade, run));
        TotalEventPoint += run.EventPoint;
        KeepIfBest(run);

        var formerHigh = HighEventPoint;
        HighEventPoint = Math.Max(formerHigh, CourseResults[run.Rank].EventPoint);
        NeedPopupCourseResult.Enqueue(new(run, formerHigh));
        CurrentCourseResult = null;
    }

    private IEnumerable<KeyValuePair<long, List<ItemSet>>> GetPrizesAbove(long points) =>
        Event.PointPrizes.Where(prize => points < prize.Key && prize.Key <= TotalEventPoint);

    private void KeepIfBest(ScoreEventCourseResult run)
    {
        if (!CourseResults.TryGetValue(run.Rank, out var best) || best.EventPoint < run.EventPoint)
            CourseResults[run.Rank] = run;
    }
}
