namespace Tovari;

/// <summary>A player's state in one score event.</summary>
public class ScoreEventPlayer : IFlatSerializable<ScoreEventPlayerData>, IEventPlayer, IBaseFlatSerializable
{
    public const int RESOURCE_MAX = 3;
    public const int RECOVERY_GEM_COST = 10;
    public const int PLAY_COURSE_COST = 1;

    private const string UNEXPECTED_STATE_MESSAGE = "Unexpeceted state !!";

    /// <summary>The challenge resource grows by one every eight hours.</summary>
    public static readonly FixedPoint RESOURCE_CHARGE_SPAN_SECONDS = FixedPoint.Create(28800);

    /// <summary>The unfinished run of a course; null for none.</summary>
    public ScoreEventCourseResult? CurrentCourseResult;

    private ScoreEventStoryChapter? chapter;

    /// <summary>For deserialization.</summary>
    public ScoreEventPlayer()
    {
    }

    public ScoreEventPlayer(long userId, int eventId)
    {
        (UserId, EventId) = (userId, eventId);
        ChallengeResource = new TimedResource(RESOURCE_CHARGE_SPAN_SECONDS, ResourceType.ScoreEventResource);
        ChallengeResource.SetMaxAmount(RESOURCE_MAX);
        ChallengeResource.ForceMax();
    }

    public long UserId { get; private set; }

    public int EventId { get; private set; }

    public TimedResource ChallengeResource { get; private set; } = new();

    /// <summary>The best run of each course.</summary>
    public Dictionary<ScoreEventCourseRank, ScoreEventCourseResult> CourseResults { get; private set; } = [];

    public long TotalEventPoint { get; private set; }

    /// <summary>The most points that the player has received for finishing a run.</summary>
    public long HighEventPoint { get; private set; }

    public PriorityQueue<long, List<ItemSet>> NeedPopupPrizes { get; } = new();

    /// <summary>Finished runs whose result the player hasn't seen yet, each with the previous high score.</summary>
    public Queue<Pair<ScoreEventCourseResult, long>> NeedPopupCourseResult { get; } = new();

    public ScoreEventStoryChapter Event => chapter ??= Master<ScoreEventStoryChapter>.Get(EventId);

    public IEventMaster EventMaster => Event;

    public ChallengeResourceInfo ChallengeResourceInfo { get; } = new(RESOURCE_MAX, RECOVERY_GEM_COST, PLAY_COURSE_COST);

    public bool IsReadPrologue(StoryDatabase db) => db.IsRead(StoryCategory.LIMITED, Event.PrologueStoryId, isEpilogue: false);

    /// <summary>The epilogue is stored as a separate story, therefore isEpilogue is false.</summary>
    public bool IsReadEpilogue(StoryDatabase db) => db.IsRead(StoryCategory.LIMITED, Event.EpilogueStoryId, isEpilogue: false);

    /// <summary>Returns the next stage of the current run; null without a run.</summary>
    public ScoreEventStory? GetCurrentStory() =>
        CurrentCourseResult is { } run ? Event.GetStories(run.Rank)[run.StageResults.Count] : null;

    /// <summary>Returns the best run of all courses; null if no run has ended yet.</summary>
    public ScoreEventCourseResult? GetHighScoreCourseResult() => CourseResults.Values.MaxBy(static run => run.EventPoint);

    public bool HasEnoughPlayCost() => ChallengeResource.CanAfford(PLAY_COURSE_COST);

    public bool HasEnoughRecoveryCost(Player player) => player.Resources.Gems!.CanAfford(RECOVERY_GEM_COST);

    public Pair<long, List<ItemSet>>? GetNextTotalScoreReward(long score) =>
        EventPlayerRules.FindNextPrize(Event.PointPrizes, score == -1 ? TotalEventPoint : score);

    /// <summary>Pays for a course with the challenge resource, not with gems.</summary>
    public void PayPlayCost()
    {
        if (!HasEnoughPlayCost())
            throw new InvalidOperationException("Unexpeceted state !! :: not enough gem.");
        EventPlayerRules.Pay(ChallengeResource, PLAY_COURSE_COST, ResourceChangeReason.SCORE_EVENT_COST);
    }

    /// <summary>Returns what would be left of the challenge resource after paying for a course.</summary>
    public TimedResource GetResourceAfterPayment()
    {
        var remaining = (TimedResource)ChallengeResource.Clone();
        EventPlayerRules.Pay(remaining, PLAY_COURSE_COST, ResourceChangeReason.UNKNOWN);
        return remaining;
    }

    public bool TryRecoveryChallengeResource(Player player)
        => this.TryRefillWithGems(player, ResourceChangeReason.SCORE_EVENT_RECOVERY_COST, ResourceChangeReason.SCORE_EVENT_RECOVERY);

    public bool TryRecoveryChallengeResource(Player player, int itemTypeId) => this.TryUseRecoveryItem(player, itemTypeId);

    public Offset<ScoreEventPlayerData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var ranks = ScoreEventPlayerData.CreateCourseResultsKeysVector(fbb, [.. CourseResults.Keys]);
        var runs = ScoreEventPlayerData.CreateCourseResultsValuesVector(fbb, FlatArray.Serialize(fbb, CourseResults.Values.ToArray()));
        var current = CurrentCourseResult?.Serialize(fbb, false) ?? default;
        var player = ScoreEventPlayerData.CreateScoreEventPlayerData(
            fbb, UserId, EventId, ChallengeResource.Serialize(fbb, false), ranks, runs, current, TotalEventPoint, HighEventPoint);
        if (finalize)
            ScoreEventPlayerData.FinishScoreEventPlayerDataBuffer(fbb, player);
        return player;
    }

    public void Deserialize(ScoreEventPlayerData data)
    {
        (UserId, EventId) = (data.UserId, data.EventId);
        ChallengeResource = new TimedResource();
        ChallengeResource.Deserialize(data.ChallengeResource ?? throw RecordVerifier.CreateError("the challenge resource", "is missing"));
        var ranks = FlatArray.ToNumbers<ScoreEventCourseRank>(data.GetCourseResultsKeysBytes());
        var runs = FlatArray.Deserialize<ScoreEventCourseResult, ScoreEventCourseResultData>(ranks.Length, data.GetCourseResultsValues);
        CourseResults = ranks.Zip(runs).ToDictionary(static entry => entry.First, static entry => entry.Second);
        CurrentCourseResult = null;
        if (data.CurrentCourseResult is { } current)
        {
            CurrentCourseResult = new();
            CurrentCourseResult.Deserialize(current);
        }
        (TotalEventPoint, HighEventPoint) = (data.TotalScore, data.HighScore);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public void StartCourse(ScoreEventCourseRank rank, int rngSeed)
    {
        if (CurrentCourseResult != null)
            throw new InvalidOperationException(UNEXPECTED_STATE_MESSAGE);
        PayPlayCost();
        CurrentCourseResult = new ScoreEventCourseResult(rank, rngSeed);
    }

    /// <summary>Pays again to continue a run that the player left during a battle.</summary>
    public void ContinueCourse()
    {
        if (CurrentCourseResult is not { IsNeedContinue: true } run)
        {
            throw new InvalidOperationException(
                $"{UNEXPECTED_STATE_MESSAGE} current is null ? {CurrentCourseResult == null} : needContinue ? {CurrentCourseResult?.IsNeedContinue}");
        }
        PayPlayCost();
        run.Continue();
    }

    /// <summary>Gives up the run. The player keeps the points that its stages have earned.</summary>
    public void RetireCourse()
    {
        StoreIfBest(CurrentCourseResult ?? throw new InvalidOperationException(UNEXPECTED_STATE_MESSAGE));
        CurrentCourseResult = null;
    }

    /// <summary>Adds the result of a battle to the run, even if the battle was lost.</summary>
    /// <returns>Null if the event is over, because battles no longer count.</returns>
    public ScoreEventStageResult? ProcessBattleResult(Player player, int stageId, BattleResult battleResult)
    {
        var run = CurrentCourseResult ?? throw new InvalidOperationException(UNEXPECTED_STATE_MESSAGE);
        var story = GetCurrentStory()!;
        if (story.Id != stageId)
            throw new ArgumentException($"Invalid argument  !! :{story.Id} != {stageId}");
        if (Event.IsEnd())
            return null;

        var previousPoints = TotalEventPoint;
        var bonus = Event.ScoreBonusSetting.CalculateBuildingBonusScore(run.Rank, battleResult.TeamScores.Sum(), battleResult.DestroyedTimes);
        var result = new ScoreEventStageResult(
            stageId, battleResult.CurrentStars, battleResult.BattleEndTime, battleResult.TeamCardTypeIds, battleResult.TeamCardLimitBreakCounts,
            battleResult.TeamScores, battleResult.DestroyedTimes, bonus);
        run.SetStageResult(story.StoryNumber, result);
        TotalEventPoint += Event.GradeSetting.GetStageInfo(run.Rank, story.StoryNumber)!.GetGradeBonus(result.TotalBattleScore).t2;
        if (ScoreEventStoryData.Instance.GetNextStageId(stageId) == -1)
            ProcessCourseClear(player);

        foreach (var (threshold, prizes) in GetPrizesEarnedSince(previousPoints))
            NeedPopupPrizes.Enqueue(threshold, prizes);
        return result;
    }

    /// <summary>
    /// Gives the player all prizes that he has earned since he had <paramref name="previousPoints"/>. Only for games without a server: otherwise the
    /// server sends them.
    /// </summary>
    public void GivePrizes(Player player, long previousPoints)
    {
        foreach (var prize in GetPrizesEarnedSince(previousPoints).SelectMany(static entry => entry.Value))
            prize.Clone(true).Give(player, ResourceChangeReason.SCORE_EVENT_REWARD);
    }

    /// <summary>Ends the current run after its last stage, and adds its event points to the player's total.</summary>
    public void ProcessCourseClear(Player player)
    {
        var run = CurrentCourseResult!;
        var grade = Event.GradeSetting.GetCourseInfo(run.Rank)!.GetGradeBonus(run.StageTotalBattleScore);
        run.SetEventPoint(Event.ScoreBonusSetting.CalculateCourseEventPoint(player, grade, run));
        TotalEventPoint += run.EventPoint;
        StoreIfBest(run);

        var previousHigh = HighEventPoint;
        HighEventPoint = Math.Max(previousHigh, CourseResults[run.Rank].EventPoint);
        NeedPopupCourseResult.Enqueue(new(run, previousHigh));
        CurrentCourseResult = null;
    }

    /// <summary>
    /// Returns the runs whose result hasn't been shown, each in a separate <see cref="ScoreEventPlayer"/>, because runs can't be serialized alone.
    /// In these objects, <see cref="CurrentCourseResult"/> is the finished run, and <see cref="HighEventPoint"/> the high score before it.
    /// </summary>
    internal IEnumerable<ScoreEventPlayer> WrapRunsToShow()
        => NeedPopupCourseResult.Select(it => new ScoreEventPlayer(UserId, EventId) { CurrentCourseResult = it.t1, HighEventPoint = it.t2 });

    /// <summary>Restores <see cref="NeedPopupPrizes"/> from a save. Skips prizes that the event no longer has.</summary>
    /// <param name="thresholds">Points that the prizes require.</param>
    internal void RestoreNeedPopupPrizes(long[] thresholds)
    {
        foreach (var points in thresholds)
        {
            if (Master<ScoreEventStoryChapter>.GetOrDefault(EventId)?.PointPrizes.GetValueOrDefault(points) is { } prizes)
                NeedPopupPrizes.Enqueue(points, prizes);
        }
    }

    private IEnumerable<KeyValuePair<long, List<ItemSet>>> GetPrizesEarnedSince(long previousPoints) =>
        Event.PointPrizes.Where(prize => previousPoints < prize.Key && prize.Key <= TotalEventPoint);

    private void StoreIfBest(ScoreEventCourseResult run)
    {
        if (!CourseResults.TryGetValue(run.Rank, out var best) || best.EventPoint < run.EventPoint)
            CourseResults[run.Rank] = run;
    }
}
