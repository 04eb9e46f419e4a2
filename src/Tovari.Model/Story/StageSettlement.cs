namespace Tovari;

/// <summary>The price and the rewards of the battle of a stage. The server runs this code, or the game if there is no server.</summary>
public static class StageSettlement
{
    /// <summary>Deducts the wheat that the team costs.</summary>
    public static void Charge(Player player, int stageId, BattlePlayer battle)
    {
        if (AllStoryData.GetStoryData(stageId).IsNeedBattleCost)
            BattleResult.SubtractBattleCost(player, battle.Team.TotalCost(player), ResourceChangeReason.UNKNOWN);
    }

    /// <summary>Returns which rewards the player has already got, judging by his results.</summary>
    public static CampaignReward GetMarks(Player player, int stageId)
    {
        var result = player.StageResults.GetResult(stageId);
        return new CampaignReward(
            [],
            [.. StoryMedalReward.GetList(stageId).Select((_, i) => i < result.stars)],
            [.. ClearTimeReward.GetList(stageId).Select(reward => result.clearTime is { } time && reward.IsEarned(time))]);
    }

    public static void TakeLoot(Player player, BattlePlayer battle)
    {
        // Without trophies, which can only be won against other players.
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
        {
            player.Resources.GetResourceByType(type)!.Add(
                battle.BattleStatus.GetStolenResourceByType(type).Amount, ResourceChangeReason.UNKNOWN, "", true, -1, "");
        }
    }

    /// <summary>Returns the rewards that the player has earned for the first time. The result of the battle must already be stored.</summary>
    /// <param name="marks">The rewards that the player had got before the battle. Those that he earns now are added.</param>
    public static List<BattleRewardSet> Earn(Player player, int stageId, BattleResult result, CampaignReward marks)
    {
        var story = AllStoryData.GetStoryData(stageId);
        var area = story.GetAreaByStageId(stageId).AreaId;
        if (player.StageResults.IsAreaCleared(story, area))
            player.QuestData.Update(QuestConditionType.ClearSingleArea, QuestConditionUtils.GetClearSingleArea(area));

        var (medals, times) = (StoryMedalReward.GetList(stageId), ClearTimeReward.GetList(stageId));
        var clearTime = player.StageResults.GetResult(stageId).clearTime;
        marks.IsGotMedalRewards = TakeEarned(marks.IsGotMedalRewards, medals.Length, i => i < result.CurrentStars, out var newMedals);
        marks.IsGotClearTimeRewards = TakeEarned(
            marks.IsGotClearTimeRewards, times.Length, i => clearTime is { } time && times[i].IsEarned(time), out var newTimes);
        return [
            .. newMedals.Select(i => new BattleRewardSet(medals[i].GenerateRewardElement(player), false) { Stars = i + 1 }),
            .. newTimes.Select(i => new BattleRewardSet(times[i].Reward.GenerateRewardElement(player), false) { IsForTime = true }),
        ];
    }

    /// <summary>Returns for each reward whether the player has got it, including those that he earns now.</summary>
    /// <param name="taken">The indexes of the rewards that he earns now.</param>
    private static bool[] TakeEarned(bool[]? marks, int count, Func<int, bool> isEarned, out List<int> taken)
    {
        // The stage may have got more rewards since the flags were stored.
        var all = new bool[Math.Max(count, marks?.Length ?? 0)];
        marks?.CopyTo(all, 0);
        taken = [.. Enumerable.Range(0, count).Where(i => !all[i] && isEarned(i))];
        taken.ForEach(i => all[i] = true);
        return all;
    }
}
