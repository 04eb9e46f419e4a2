using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the rewards of the selected stage, and which of them the player already has.</summary>
public abstract partial class SelectStageBaseUIView
{
    private const int REWARD_COUNT = 3;

    private readonly Dictionary<int, CampaignReward> offlineRewards = [];
    private SquareCardComponent[]? rewardCards;
    private RewardTab selectedRewardTab;

    public enum RewardTab : byte
    {
        /// <summary>One reward for each star.</summary>
        Medal,

        /// <summary>One reward for each time limit.</summary>
        ClearTime,
    }

    /// <summary>The preferred tab when the map opens.</summary>
    public RewardTab FirstTab { get; set; } = RewardTab.Medal;

    /// <summary>Returns a stage's remaining resources and which of its rewards the player already has, or null if this isn't known.</summary>
    /// <param name="stageNum">The id of the stage.</param>
    public CampaignReward? GetRemainingResources(int stageNum)
    {
        if (!GameLogicComponent.UseNetwork())
            return GetOfflineReward(stageNum);
        if (GameLogicComponent.RemainingCampaignResources is { } rewards)
            return rewards.GetValueOrDefault(stageNum);
        LogService.LogWarning("Unexpected state RemainingCampaignResources is null !!");
        return null;
    }

    /// <summary>Like <see cref="GetRemainingResources"/>, for games without a server. Cached, because each calculation loads a base.</summary>
    private CampaignReward GetOfflineReward(int stageId)
    {
        if (!offlineRewards.TryGetValue(stageId, out var reward))
            offlineRewards.Add(stageId, reward = GameLogicComponent.GetOfflineCampaignReward(stageId));
        return reward;
    }

    private static bool HasClearTimeRewards(CampaignData.Stage stage)
        => ClearTimeReward.GetList(stage.id).Length > 0 && ClearTimeReward.IsReleased(stage.id, TimeService.GetCurrentServerTime());

    private bool CanShowClearTimes(CampaignData.Stage stage) => unlockStageList.Contains(stage) && HasClearTimeRewards(stage);

    /// <summary>
    /// Returns the tab to show when a stage is selected: the clear times only after the player has received the rewards for all stars.
    /// </summary>
    private RewardTab GetFirstSelectRewardTab(CampaignData.Stage stage)
        => HasClearTimeRewards(stage) && GetRemainingResources(stage.id)?.IsGotMedalRewards is { } medals && !medals.Contains(false)
            ? RewardTab.ClearTime
            : RewardTab.Medal;

    private void ShowClearTimeRanking() => StageClearTimeRankingUIAction.CreateAndPerform(GetPlaySingleStageInfo(SelectedStage), null);

    /// <summary>Shows a badge if the stage's fastest players win prizes.</summary>
    private void UpdateClearTimeRankingBatch(CampaignData.Stage stage, bool isButton) => StageClearTimeRankingPrizeCache.Instance.GetStageData(stage.id, prize =>
    {
        // The player may have selected another stage in the meantime.
        if (RootObject.Exists() && SelectedStage == stage)
            UpdateProperty(Visible(isButton ? "ClearTimeRankingBatch_Button" : "ClearTimeRankingBatch_Tab", prize is { IsClosed: false }));
    });

    private void ChangeTab(RewardTab tab)
    {
        if (tab != selectedRewardTab)
            UpdateGUIViews(SelectedStage, tab);
    }

    private IEnumerable<GUIInfo> GetRewardResorceGUIViewInfo(CampaignData.Stage stage)
    {
        var isUnlocked = unlockStageList.Contains(stage);
        var showsTimes = selectedRewardTab == RewardTab.ClearTime;
        yield return Visible("RewardGauges", isUnlocked && !showsTimes);
        yield return Visible("ClearTimeArea", isUnlocked && showsTimes);
        if (!isUnlocked)
            yield break;
        if (showsTimes)
        {
            UpdateClearTimeRankingBatch(stage, isButton: true);
            var time = Player.StageResults.GetResult(stage.id).clearTime;
            yield return Text("MyClearTimeLabel", time is { } frames ? UIUtils.ToBattleTimeFrameString(frames) : "記録無し");
            yield break;
        }
        var resources = GetRemainingResources(stage.id)?.Resources ?? [];
        foreach (var type in CampaignData.RESOURCE_LIST)
        {
            var amount = Array.Find(resources, resource => resource.Type == type)?.Amount ?? 0;
            yield return Text(type + "Label", UIUtils.ToAmount(amount));
        }
    }

    private void UpdateBattleReward(CampaignData.Stage stage)
    {
        var (isUnlocked, hasTabs, showsTimes) = (unlockStageList.Contains(stage), CanShowClearTimes(stage), selectedRewardTab == RewardTab.ClearTime);
        UpdateProperties([
            GetTabBackgroundViewInfo("MedalRewardButton_Background", !showsTimes),
            GetTabBackgroundViewInfo("ClearTimeRewardButton_Background", showsTimes),
            Visible("RewardNoTab", !hasTabs),
            Visible("RewardTab", hasTabs),
            Visible("Rewords", isUnlocked),
            Visible("ClearTimeRankingBatch_Tab", false),
        ]);
        if (hasTabs && !showsTimes)
            UpdateClearTimeRankingBatch(stage, isButton: false);
        if (!isUnlocked)
            return;
        rewardCards ??= RootObject!.GetComponentsInChildren<SquareCardComponent>(includeInactive: true).ToArray();
        foreach (var card in rewardCards)
            card.SetAllVoid("");
        var remaining = GetRemainingResources(stage.id);
        var (medals, times) = (StoryMedalReward.GetList(stage.id), ClearTimeReward.GetList(stage.id));
        for (var i = 0; i < REWARD_COUNT; i++)
        {
            StoryMedalReward? reward = showsTimes ? times.ElementAtOrDefault(i)?.Reward : i < medals.Length ? medals[i] : null;
            if (reward != null)
                SetRewardElement(reward.Value, i + 1);
            var obtainedRewards = showsTimes ? remaining?.IsGotClearTimeRewards : remaining?.IsGotMedalRewards;
            var n = i + 1;
            UpdateProperties([
                Visible("Card_Got" + n, obtainedRewards?.ElementAtOrDefault(i) == true),
                Visible("Reward_Large" + n, !showsTimes),
                Visible("Reward_Label_Ribbon" + n, showsTimes),
                Text("Reward_Label" + n, showsTimes ? times.ElementAtOrDefault(i)?.BorderTimeSeconds + "秒以内" : null, showsTimes),
            ]);
        }
    }

    /// <summary>Shows a reward. The template has a separate square for each kind, all in the same position.</summary>
    private void SetRewardElement(StoryMedalReward reward, int elemNumber)
    {
        var kind = reward.RewardType switch
        {
            MedalRewardType.EvolutionMaterial or MedalRewardType.CardAbilityMaterial => "EvolutionMaterial",
            MedalRewardType.Gem or MedalRewardType.Stamp => "Resource",
            MedalRewardType.Card or MedalRewardType.ConstructionTimeTicket or MedalRewardType.BoostBattleTicket => reward.RewardType.ToString(),
            _ => "",
        };
        var square = Array.Find(rewardCards!, card => card.SceneObject.Name == $"SquareBattleResult_{kind}{elemNumber}");
        square?.SetBattleReward(reward.GenerateRewardElement(Player));
    }
}
