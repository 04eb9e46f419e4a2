/*
 * Settles a finished battle and leads the player back to the town. Report charges the cost, pays
 * the rewards of a story stage, informs the observers and then saves. It reads the driver from the
 * session's field, so it has to run before ShowHome destroys that field. In a story battle the
 * session's TargetUser holds the stage ID.
 */
using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>What a battle brought, and the ways back from it.</summary>
internal sealed class BattleEnding(GameLogicComponent session, BattleLog log)
{
    /// <summary>Runs in the frame in which the battle ends.</summary>
    public void Report()
    {
        var driver = session.Field!.BattlePlayer!;
        session.ClearBattleSuspendSaveData();
        session.BattleTargetInfos = null;
        var player = Player.Instance!;
        AttributionUtils.TrackBattleScore(player.Trophy);
        // A tutorial battle stops here: no cost, no rewards and no save from this method.
        if (player.TutorialData.IsNotOver)
            return;
        // Battles against others always cost their team. A story battle does so only if its story
        // demands it.
        if (!session.IsSinglePlayer || AllStoryData.GetStoryData(session.TargetUser).IsNeedBattleCost)
            BattleResult.SubtractBattleCost(player, driver.Team.TotalCost(player), ResourceChangeReason.UNKNOWN);
        session.IsLastBattleDefeated = !driver.BattleResult.Won;
        if (session.IsSinglePlayer)
            TakeStageRewards(player, driver);
        // The observers still find the opponent and the medal rewards in the session, which are
        // cleared only afterwards. Saving comes after these changes, so that it covers them.
        driver.ExecuteProcessBattleEndObservers();
        session.TargetPlayer = null;
        session.BattleMedalRewards = null;
        session.SaveSoon();
        session.StartCoroutine(log.Save(driver));
    }

    /// <summary>Back to the town without a change of mode in between: the next screen builds the field when it needs one.</summary>
    public IEnumerator ShowHome(Action? callback)
    {
        // The cover stays until the coroutine ends, so the callback still runs behind it, one
        // frame after the town's UI was created.
        using var load = Loader.StartLoad(LoadingMode.FullScreen);
        while (!Loader.IsReady)
            yield return null;
        GUIView.CloseAll(false);
        session.DestroyField(true);
        session.currentMode = GameMode.BUILD;
        BuildMainUIAction.CreateUI(null, GameMode.BUILD);
        yield return null;
        callback?.Invoke();
    }

    private void TakeStageRewards(Player player, BattlePlayer driver)
    {
        var (stageId, result) = (session.TargetUser, driver.BattleResult);
        // What was earned before shows in the old result: nothing is paid twice.
        var before = player.StageResults.GetResult(stageId);
        player.StageResults.UpdateResult(stageId, new(result.CurrentStars, result.BattleEndTime), session.CurrentServerTime);
        var after = player.StageResults.GetResult(stageId);
        var story = AllStoryData.GetStoryData(stageId);
        // Moves the player on only when this battle cleared the stage for the first time. A
        // negative ID means no next stage and leaves ReturnSingleStageId as it was.
        if (!before.IsCleard && after.IsCleard && story.GetNextStageId(stageId) is >= 0 and var next)
            session.ReturnSingleStageId = next;
        var area = story.GetAreaByStageId(stageId).AreaId;
        // Has to follow UpdateResult, since this battle may have cleared the last open stage of
        // the area. It isn't limited to the first clear.
        if (player.StageResults.IsAreaCleared(story, area))
            player.QuestData.Update(QuestConditionType.ClearSingleArea, QuestConditionUtils.GetClearSingleArea(area));
        // Trophies are for battles against other players.
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
        {
            player.Resources.GetResourceByType(type)!.Add(
                driver.BattleStatus.GetStolenResourceByType(type).Amount, ResourceChangeReason.UNKNOWN, "", true, -1, "");
        }

        // Medal i stands for star i + 1. With 1 star before and 3 now, the indexes 1 and 2 pass:
        // the second and third medals are paid. With no new star there are none.
        var medals = StoryMedalReward.GetList(stageId).Where((_, i) => i >= before.stars && i < after.stars);
        // Pays a time reward only if the new result meets it and the old one didn't.
        var times = ClearTimeReward.GetList(stageId).Where(reward => IsEarned(reward, after) && !IsEarned(reward, before)).Select(static reward => reward.Reward);
        var rewards = medals.Concat(times).Select(reward => new BattleRewardSet(reward.GenerateRewardElement(player), false)).ToList();
        // False means that not all rewards could be taken. The battle result is sent below all the
        // same.
        if (!result.TrySetRewards(player, rewards, ResourceChangeReason.UNKNOWN))
        {
            LogService.LogOnClient("戦闘報酬のうち獲得できなかったものがあるらしい");
            RegisterRewardFullPopup();
        }
        session.ExecutePlayerCommand(new UpdateSingleBattleResultCommand(), localOnly: false);
    }

    /// <summary>Tells it once the player is back: here it would cover what he did get.</summary>
    private void RegisterRewardFullPopup() => session.FinishBuildMainUIOnlyOnceObservers += () => GameLogicComponent.TryShowMessageBox(
        UIUtils.GetUIString("BATTLE_REWARD")!, UIUtils.GetUIString(session.UseNetwork() ? "SEND_BATTLE_REWARD" : "LOST_BATTLE_REWARD")!);

    /// <summary>
    /// Without a clear time nothing is earned, so a first clear can bring several time rewards at
    /// once.
    /// </summary>
    private static bool IsEarned(ClearTimeReward reward, CampaignData.StageResults result)
        => result.clearTime is { } time && reward.IsEarned(time);
}
