namespace Tovari;

/// <summary>The price, the loot and the rewards of a battle. Both the game and the server run this code.</summary>
public static class StageSettlement
{
    /// <summary>Deducts the wheat that the battle costs.</summary>
    public static void SubtractBattleCost(Player player, int stageId, BattlePlayer battle)
    {
        if (AllStoryData.GetStoryData(stageId).IsNeedBattleCost)
            BattleResult.SubtractBattleCost(player, battle.Team.TotalCost(player), ResourceChangeReason.UNKNOWN);
    }

    /// <summary>Returns which rewards the player has already got, judging by his results. The resources are left empty.</summary>
    public static CampaignReward GetReceivedRewards(Player player, int stageId)
    {
        var result = player.StageResults.GetResult(stageId);
        return new CampaignReward(
            [],
            [.. StoryMedalReward.GetList(stageId).Select((_, i) => i < result.stars)],
            [.. ClearTimeReward.GetList(stageId).Select(reward => result.clearTime is { } time && reward.IsEarned(time))]);
    }

    public static void AddLoot(Player player, BattlePlayer battle)
    {
        // Without trophies: the server changes these separately after free battles.
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
        {
            player.Resources.GetResourceByType(type)!.Add(
                battle.BattleStatus.GetStolenResourceByType(type).Amount, ResourceChangeReason.UNKNOWN);
        }
    }

    /// <summary>
    /// Returns the rewards that the player has earned for the first time. The caller must give them to him. Also updates the quest for clearing the
    /// area. The result of the battle must already be stored.
    /// </summary>
    /// <param name="receivedRewards">The rewards that the player had got before the battle. The rewards that he earns now are added.</param>
    public static List<BattleRewardSet> ClaimNewRewards(Player player, int stageId, BattleResult result, CampaignReward receivedRewards)
    {
        var story = AllStoryData.GetStoryData(stageId);
        var area = story.GetAreaByStageId(stageId).AreaId;
        if (player.StageResults.IsAreaCleared(story, area))
            player.QuestData.Update(QuestConditionType.ClearSingleArea, QuestConditionUtils.GetClearSingleArea(area));

        var (medals, times) = (StoryMedalReward.GetList(stageId), ClearTimeReward.GetList(stageId));
        var clearTime = player.StageResults.GetResult(stageId).clearTime;
        receivedRewards.IsGotMedalRewards = MarkEarnedAsReceived(receivedRewards.IsGotMedalRewards, medals.Length, i => i < result.CurrentStars, out var newMedals);
        receivedRewards.IsGotClearTimeRewards = MarkEarnedAsReceived(
            receivedRewards.IsGotClearTimeRewards, times.Length, i => clearTime is { } time && times[i].IsEarned(time), out var newTimes);
        return [
            .. newMedals.Select(i => new BattleRewardSet(medals[i].GenerateRewardElement(player), false) { Stars = i + 1 }),
            .. newTimes.Select(i => new BattleRewardSet(times[i].Reward.GenerateRewardElement(player), false) { IsClearTimeReward = true }),
        ];
    }

    /// <summary>Returns for each reward whether the player has got it, including those that he earns now.</summary>
    /// <param name="earned">The indexes of the rewards that he earns now.</param>
    private static bool[] MarkEarnedAsReceived(bool[]? previousFlags, int count, Func<int, bool> isEarned, out List<int> earned)
    {
        // The flags can come from a server that sent none, or too few.
        var received = new bool[Math.Max(count, previousFlags?.Length ?? 0)];
        previousFlags?.CopyTo(received, 0);
        earned = [.. Enumerable.Range(0, count).Where(i => !received[i] && isEarned(i))];
        earned.ForEach(i => received[i] = true);
        return received;
    }
}
