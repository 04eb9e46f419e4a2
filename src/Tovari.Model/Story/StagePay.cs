namespace Tovari;

/// <summary>What the battle for a stage costs and brings. A server runs it on its record, and the game on its own when there is none.</summary>
public static class StagePay
{
    /// <summary>Takes the wheat for the team.</summary>
    public static void Charge(Player player, int stageId, BattlePlayer battle)
    {
        if (AllStoryData.GetStoryData(stageId).IsNeedBattleCost)
            BattleResult.SubtractBattleCost(player, battle.Team.TotalCost(player), ResourceChangeReason.UNKNOWN);
    }

    /// <summary>Which rewards the player has had, by his results.</summary>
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
        // Trophies are for battles against other players.
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
        {
            player.Resources.GetResourceByType(type)!.Add(
                battle.BattleStatus.GetStolenResourceByType(type).Amount, ResourceChangeReason.UNKNOWN, "", true, -1, "");
        }
    }

    /// <summary>What the player has earned now and not before. The stage's result must be noted already.</summary>
    /// <param name="marks">From before the battle. What is earned now is marked there, too.</param>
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

    /// <summary>Marks what is earned now.</summary>
    /// <param name="taken">The places of what wasn't marked before.</param>
    private static bool[] TakeEarned(bool[]? marks, int count, Func<int, bool> isEarned, out List<int> taken)
    {
        // Chapters may have got more rewards since the marks were made.
        var all = new bool[Math.Max(count, marks?.Length ?? 0)];
        marks?.CopyTo(all, 0);
        taken = [.. Enumerable.Range(0, count).Where(i => !all[i] && isEarned(i))];
        taken.ForEach(i => all[i] = true);
        return all;
    }
}
