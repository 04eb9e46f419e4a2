namespace Tovari;

/// <summary>Repairs records that don't match what the player has really done.</summary>
public partial class QuestData
{
    /// <summary>Returns the number of cleared stages or of stars; null for other types of conditions.</summary>
    public static int? GetStageOrStarCount(Player player, QuestConditionType type) => type switch
    {
        QuestConditionType.SingleBattleClearCount => player.StageResults.GetClearedCount(SinglePlayerData.Instance),
        QuestConditionType.SingleBattleStarCount => player.StageResults.GetTotalStars(SinglePlayerData.Instance),
        QuestConditionType.SubSingleBattleClearCount => player.StageResults.GetClearedCount(SideStoryData.Instance),
        QuestConditionType.SubSingleBattleStarCount => player.StageResults.GetTotalStars(SideStoryData.Instance),
        _ => null,
    };

    /// <summary>Adds or removes a quest without checking which other quests it requires.</summary>
    public void OverwriteQuest(int questId, bool isReleased, bool isGotReward)
    {
        if (!isReleased)
            quests.Remove(questId);
        else if (Master<QuestMaster>.GetOrDefault(questId) is { } master && QuestExtensions.GetSchedule(master).IsActive())
            quests.TryAdd(questId, new Quest(questId));
        RefreshConditions();
        GetQuest(questId)?.Overwrite(isGotReward);
    }

    /// <summary>Corrects the counts of cleared stages and stars, and the quests that depend on them. Returns whether anything was wrong.</summary>
    public bool FixBrokenData(Player player)
    {
        var isChanged = false;
        foreach (var quest in quests.Values.ToList())
        {
            foreach (var condition in quest.Conditions.Where(static condition => condition.HasMaster))
            {
                if (GetStageOrStarCount(player, condition.ConditionType) is { } count)
                    isChanged |= FixBrokenQuest(quest, condition, count);
            }
        }
        if (isChanged)
            RefreshConditions();
        return isChanged;
    }

    // "|" instead of "||", because all repairs must run.
    private bool FixBrokenQuest(Quest quest, QuestCondition condition, int count) =>
        FixGlobalCount(condition, count) | quest.FixCompletion(this) | quest.FixGotReward(this) | FixReleased(quest, condition.ConditionType, count);

    private bool FixGlobalCount(QuestCondition condition, int count)
    {
        var isWrong = GetGlobalCount(condition.ConditionId) != count;
        SetGlobalCount(condition.ConditionId, count);
        return isWrong;
    }

    /// <summary>
    /// Removes the quest if the player received it too early, because a quest that it requires needs a higher count. Returns whether it was removed.
    /// </summary>
    private bool FixReleased(Quest quest, QuestConditionType type, int count)
    {
        var required = quest.RequirementIds.Select(GetQuest).OfType<Quest>().SelectMany(static requiredQuest => requiredQuest.Conditions);
        return required.Any(condition => condition is { HasMaster: true, IsLocal: false } && condition.ConditionType == type && condition.CompleteCount > count)
            && quests.Remove(quest.Id);
    }
}
