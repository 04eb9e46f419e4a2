using System.Collections;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Charges the cost of a battle, reports its result, gives the rewards and returns to the home screen.</summary>
internal sealed class BattleEnding(GameLogicComponent session, BattleLog log, BattleReporter reports)
{
    /// <summary>Whether the player has received the rewards of the last battle.</summary>
    public bool AreRewardsGiven { get; private set; } = true;

    /// <summary>Subtracts the wheat that the current battle costs.</summary>
    public void SubtractCost()
    {
        var player = Player.Instance!;
        var battle = session.Field!.BattlePlayer!;
        if (player.TutorialData.IsNotOver)
            return;
        if (session.IsSinglePlayer)
            StageSettlement.SubtractBattleCost(player, session.TargetUser, battle);
        else
            BattleResult.SubtractBattleCost(player, battle.Team.TotalCost(player), ResourceChangeReason.UNKNOWN);
    }

    /// <summary>Gives the rewards; online, reports the result first and waits for the answer. Called in the frame in which the battle ends.</summary>
    public void SettleBattle()
    {
        var battle = session.Field!.BattlePlayer!;
        reports.SendQueuedInputs();
        session.ClearBattleSuspendSaveData();
        // Online, the player must search for new opponents after a battle. Offline, he can still attack the others from his last search.
        if (session.UseNetwork())
            session.BattleTargetInfos = null;
        var player = Player.Instance!;
        AttributionUtils.TrackBattleScore(player.Trophy);
        if (player.TutorialData.IsNotOver)
            return;
        AreRewardsGiven = false;
        session.IsLastBattleDefeated = !battle.BattleResult.Won;
        if (session.IsSinglePlayer)
            FinishStage(player, battle);
        else if (session.UseNetwork())
            reports.SendMatchResult(battle, (data, reward) => FinishMatch(player, battle, data, reward));
        else
        {
            GiveRewards(player, battle, FreeBattleSettlement.Settle(player, battle, session.BattleMedalRewards ?? [], session.BattleSearchedTime));
            Finish(battle);
        }
        session.TargetPlayer = null;
        session.BattleMedalRewards = null;
        // With a server, the player's record and the battle history are stored there.
        if (session.UseNetwork())
            return;
        session.ForceSaveAll();
        UnfinishedBattle.Delete();
        session.StartCoroutine(log.Save(battle));
    }

    /// <summary>Opens the home screen without building the town's field. Screens that need the field build it.</summary>
    public IEnumerator ShowHome(Action? callback)
    {
        using var load = Loader.StartLoad(LoadingMode.FullScreen);
        while (!Loader.IsReady)
            yield return null;
        GUIView.CloseAll(false);
        session.DestroyField(true);
        session.currentMode = GameMode.BUILD;
        GameLogicComponent.Screens.OpenHomeScreen();
        yield return null;
        callback?.Invoke();
    }

    private void Finish(BattlePlayer battle)
    {
        AreRewardsGiven = true;
        if (session.UseNetwork())
            UnfinishedBattle.Delete();
        battle.ExecuteProcessBattleEndObservers();
    }

    private void FinishStage(Player player, BattlePlayer battle)
    {
        reports.Reset(areMidstreamReportsEnabled: false);
        var (stageId, result) = (session.TargetUser, battle.BattleResult);
        // Online, the reports during the battle have already updated the player's results, so the session keeps those from before the battle.
        var previousResult = session.UseNetwork() ? session.SingleStageInfo!.StageResults : player.StageResults.GetResult(stageId);
        // Contains the rewards that the player already has, so that none is given twice.
        var receivedRewards = session.UseNetwork()
            ? session.RemainingCampaignResources?.GetValueOrDefault(stageId) ?? new CampaignReward()
            : StageSettlement.GetReceivedRewards(player, stageId);
        player.StageResults.UpdateResult(stageId, new(result.CurrentStars, result.BattleEndTime), reports.GetReleaseCheckTime());
        // After the first victory, the next stage is selected when the map opens again.
        if (!previousResult.IsCleard && player.StageResults.IsStageCleared(stageId)
            && AllStoryData.GetStoryData(stageId).GetNextStageId(stageId) is >= 0 and var next)
            session.ReturnSingleStageId = next;
        if (session.UseNetwork())
        {
            reports.SendStageResult(battle, answer => GiveStageRewards(player, battle, stageId, receivedRewards, answer));
            return;
        }
        StageSettlement.AddLoot(player, battle);
        GiveStageRewards(player, battle, stageId, receivedRewards, new ReportCampaignResult());
    }

    private void GiveStageRewards(Player player, BattlePlayer battle, int stageId, CampaignReward receivedRewards, ReportCampaignResult answer)
    {
        // Clear these caches, because the rankings may now contain the new result.
        StageClearTimeRankingCache.Instance.Clear();
        ScoreEventRankingCache.Instance.Clear();
        reports.ReleaseCheckTime = null;
        session.RequestIgnoredReinforcements();
        var rewards = StageSettlement.ClaimNewRewards(player, stageId, battle.BattleResult, receivedRewards);
        rewards.AddRange((answer.RewardItems ?? []).Select(static item => new BattleRewardSet(item.Item!, item.IsBonus)));
        session.LatestRaidBossResults = answer.RaidBossBattleResult;
        GiveRewards(player, battle, rewards);
        session.ExecutePlayerCommand(new UpdateSingleBattleResultCommand());
        UpdateNewStages(player, stageId, battle.BattleResult.Won);
        if (answer.UserResources is { } wallet)
            player.Resources.SynchronizeTo(wallet);
        var stage = AllStoryData.GetStageById(stageId);
        if (stage.stageCategory == CampaignData.StageCategory.ScoreEvent)
            AddEventScore(player, battle.BattleResult, stageId, stage.areaId);
        else if (stage.stageCategory == CampaignData.StageCategory.RaidBossEvent)
            RaidBossEventPlayerCache.GetData(stage.areaId, LocalNotificationUtilities.TryRegisterScoreEventResourceMax);
        Finish(battle);
    }

    /// <summary>
    /// Updates which stages are marked as new. Called before the result is shown, because the player may close the program while it is shown.
    /// </summary>
    private void UpdateNewStages(Player player, int stageId, bool isWon)
    {
        switch (AllStoryData.GetCategory(stageId))
        {
            case CampaignData.StageCategory.SingleStage:
                UpdateNewMainStage(player, stageId, isWon);
                break;
            case CampaignData.StageCategory.SideStory:
                // A victory may unlock the next stage of the side story. The stage just played is no longer new.
                if (isWon)
                    player.UpdateNotPlaySideStageIdList();
                player.NotPlaySideStageIdList.Remove(stageId);
                break;
        }
    }

    /// <summary>Updates which stage of the main story is marked as new. An id of −1 means that none is.</summary>
    private void UpdateNewMainStage(Player player, int stageId, bool isWon)
    {
        // The stage can be new without being marked yet. Without the second condition, a defeat would then mark it, although it has been played.
        if (stageId == player.NotPlaySingleStageId || stageId == player.GetNewSinglePlayerStageId())
        {
            session.ExecutePlayerCommand(new UpdateLastOpenedSingleStageIdCommand(stageId));
            player.NotPlaySingleStageId = isWon ? SinglePlayerData.Instance.GetNextStageId(stageId) : -1;
        }
        else if (player.NotPlaySingleStageId == -1)
            player.NotPlaySingleStageId = player.GetNewSinglePlayerStageId();
    }

    private void AddEventScore(Player player, BattleResult result, int stageId, int eventId) => ScoreEventPlayerCache.Instance.GetData(eventId, record =>
    {
        if (record == null)
            return;
        var previousPoints = record.TotalEventPoint;
        result.ScoreEventTotalScore = record.ProcessBattleResult(player, stageId, result)?.TotalBattleScore;
        if (!session.UseNetwork())
            record.GivePrizes(player, previousPoints);
    });

    /// <summary>Gives the rewards of a battle against another player. Called when the server has answered the report.</summary>
    private void FinishMatch(Player player, BattlePlayer battle, BattleResultData data, BattleReward reward)
    {
        var mode = battle.BattleMode;
        battle.BattleResult.DiffPoint = reward.DiffPoint;
        GiveRewards(player, battle, [.. reward.BattleRewards()]);
        player.ProcessBattleResult(data, battle.Field.GetCastleLevel(), mode != BattleMode.Multi, mode == BattleMode.Tournament);
        Finish(battle);
        session.NeedFixedTime = false;
        session.SyncUserResourceFromServer(() =>
        {
            if (mode == BattleMode.Multi)
                session.ExecutePlayerCommand(new UpdateRankCommand());
            if (battle.BattleResult.Won)
                session.ExecutePlayerCommand(new UpdateTrophyQuestConditionCommand());
        });
    }

    private void GiveRewards(Player player, BattlePlayer battle, List<BattleRewardSet> rewards)
    {
        if (battle.BattleResult.TrySetRewards(player, rewards, ResourceChangeReason.UNKNOWN, session.UseNetwork()))
            return;
        LogService.LogOnClient("戦闘報酬のうち獲得できなかったものがあるらしい");
        // Show the message only after the return home: here it would hide the rewards.
        session.FinishBuildMainUIOnlyOnceObservers += () => session.RegisterLoadEndAction(() => GameLogicComponent.TryShowMessageBox(
            UIStrings.Get("BATTLE_REWARD"), UIStrings.Get(session.UseNetwork() ? "SEND_BATTLE_REWARD" : "LOST_BATTLE_REWARD")));
    }
}
