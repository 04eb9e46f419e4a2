using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Reports a battle to the server: during the battle, so that the server can continue it without this client, and at its end.</summary>
internal sealed class BattleReporter(GameLogicComponent session)
{
    /// <summary>Frames between two reports from a stage.</summary>
    private const int SingleBattleResourceSendRate = 250;

    /// <summary>The frame of the last report; 0 before the first.</summary>
    private int lastReportFrame;

    /// <summary>Whether reports are sent during the battle. Only for stages: battles against other players send the inputs instead.</summary>
    public bool AreMidstreamReportsEnabled { get; private set; }

    /// <summary>
    /// Time at which the server sent the data for the current stage; null for none. The battle's duration only counts as a clear time if the
    /// chapter's rewards for clear times had been released by then.
    /// </summary>
    public DateTime? ReleaseCheckTime { get; set; }

    public void Reset(bool areMidstreamReportsEnabled) => (AreMidstreamReportsEnabled, lastReportFrame) = (areMidstreamReportsEnabled, 0);

    /// <summary>Does nothing after the end of a session, so that its battle isn't reported over the next connection.</summary>
    public void Update()
    {
        // The second condition: when the player retries a stage, the field still contains the last battle for some frames.
        if (!session.IsInitialized || session.Field?.BattlePlayer is not { BattleStatus.IsBattleOver: false } battle)
            return;
        if (AreMidstreamReportsEnabled && session is { IsReplayMode: false, IsSinglePlayer: true } && !Player.Instance!.TutorialData.IsNotOver
            && IsMidstreamReportDue(battle.Scheduler.GameTime, lastReportFrame))
        {
            lastReportFrame = battle.Scheduler.GameTime;
            SendMidstreamReport(battle);
        }
        if (battle.IsNeedFlushBattleEventQueue)
            SendQueuedInputs();
    }

    /// <summary>
    /// Returns whether a report is due: one in each interval, the first at the start of the battle. If a whole interval was skipped, no more reports
    /// follow.
    /// </summary>
    internal static bool IsMidstreamReportDue(int frame, int lastReportFrame)
        => frame is > 0 and < BattleStatus.MATCH_DURATION && frame != lastReportFrame
            && frame / SingleBattleResourceSendRate == (lastReportFrame == 0 ? 0 : lastReportFrame / SingleBattleResourceSendRate + 1);

    public void SendQueuedInputs()
    {
        if (!session.UseNetwork() || !session.IsBattleMode || session.Field!.BattlePlayer is not { ControlEventQueue: { } queue } battle)
            return;
        var answer = session.ExecuteBattleService(new AddReplayStepCommand(queue))!;
        battle.ClearBattleEventQueue();
        session.AddFutureObservers(answer, () =>
        {
            if (answer.Exception != null)
                session.ShowRestartDialog("エラー", "通信エラーが発生しました。戦闘を中断します。", native: false, isMaint: false);
        });
    }

    /// <summary>Reports the end of a stage. The rewards are given after the server has answered.</summary>
    public void SendStageResult(BattlePlayer battle, Action<ReportCampaignResult> onAnswer)
    {
        var stolen = battle.BattleStatus.GetSimpleStolenResourceDict();
        var remaining = session.RemainingCampaignResources?.GetValueOrDefault(session.TargetUser)?.Resources ?? [];
        // Subtract the loot from the session's copy of the stage's resources.
        foreach (var resource in remaining)
            resource.Subtract(Math.Min(stolen.GetValueOrDefault(resource.Type), resource.Amount), ResourceChangeReason.UNKNOWN);
        // The server starts the cooldown of used abilities at the time of this command, as the client has done.
        var answer = session.ExecuteCampaignService(new ReportCampaignResultCommand(CreateReport(battle)) { CommandTime = TimeService.CommandTime })!;
        session.WhenAnsweredOrEndSession(answer, result =>
        {
            // If the battle belongs to a raid, it has changed the raid's state.
            RaidBossEventPlayerCache.Clear();
            onAnswer(result);
        });
    }

    /// <summary>Reports the end of a battle against another player.</summary>
    public void SendMatchResult(BattlePlayer battle, Action<BattleResultData, BattleReward> onAnswer)
    {
        var data = new BattleResultData(battle, Player.Instance!);
        var finalTime = Math.Min(battle.Scheduler.GameTime, BattleStatus.MATCH_DURATION);
        session.WhenAnsweredOrEndSession(session.ExecuteBattleService(new CheckBattleEndCommand(data, finalTime)), reward => onAnswer(data, reward));
    }

    /// <summary>Returns <see cref="ReleaseCheckTime"/>, or the current server time if it isn't set.</summary>
    public DateTime GetReleaseCheckTime()
    {
        if (ReleaseCheckTime is { } time)
            return time;
        if (session.UseNetwork())
            LogService.LogWarning("リリースチェック日時(バトル用)が設定されていない！");
        return session.CurrentServerTime;
    }

    private void SendMidstreamReport(BattlePlayer battle)
    {
        Player.Instance!.StageResults.UpdateResult(session.TargetUser, new(battle.BattleResult.CurrentStars, null), GetReleaseCheckTime());
        var report = CreateReport(battle);
        report.BattleResult!.BattleEndTime = battle.Scheduler.GameTime;
        session.ExecuteCampaignService(new MidstreamReportCampaignResultCommand(report));
    }

    private ReportCampaignResultCommand.Arguments CreateReport(BattlePlayer battle)
    {
        // If the player gives up, no recorded input ends the battle, so the server's simulation needs the final time.
        battle.EventRecorder.SetFinalGameTime(Math.Min(battle.Scheduler.GameTime, BattleStatus.MATCH_DURATION));
        var (offered, stolen) = (session.CampaignPlayer!.Resources.GetSimpleDictionary(), battle.BattleStatus.GetSimpleStolenResourceDict());
        var report = new ReportCampaignResultCommand.Arguments
        {
            StageNum = session.TargetUser,
            RemainingRes = CampaignData.RESOURCE_LIST.ToDictionary(
                static type => type, type => offered.GetValueOrDefault(type) - stolen.GetValueOrDefault(type)),
            StarNum = battle.BattleResult.CurrentStars,
            TeamNum = Player.Instance!.SelectedTeamIndex,
            SummonCounters = battle.SummonCounters,
            UsedGeneralAbilityIds = [.. battle.UsedGeneralAbilityIds],
            BattleResult = battle.BattleResult.GetCloneForBattle(),
            EventRecorder = battle.EventRecorder,
            RngSeed = session.RngSeed,
            BattleStartTime = session.BattleStartTime,
        };
        if (AllStoryData.GetCategory(session.TargetUser) == CampaignData.StageCategory.RaidBossEvent
            && (RaidBossEventMapCache.CurrentMap, RaidBossEventMapCache.CurrentDifficulty) is ({ } map, { } difficulty))
            (report.EventMapId, report.EventMapOwnerUserId, report.StageDifficulty) = (map.MapId, map.OwnerPlayerId, difficulty);
        return report;
    }
}
