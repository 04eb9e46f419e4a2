namespace Tovari;

/// <summary>For records that disagree with what the player has really done.</summary>
public partial class QuestData
{
    /// <summary>What the player has reached in stages; null for all else that quests count.</summary>
    public static int? CountStages(Player player, QuestConditionType type) => type switch
    {
        QuestConditionType.SingleBattleClearCount => player.StageResults.GetClearedCount(SinglePlayerData.Instance),
        QuestConditionType.SingleBattleStarCount => player.StageResults.GetTotalStars(SinglePlayerData.Instance),
        QuestConditionType.SubSingleBattleClearCount => player.StageResults.GetClearedCount(SideStoryData.Instance),
        QuestConditionType.SubSingleBattleStarCount => player.StageResults.GetTotalStars(SideStoryData.Instance),
        _ => null,
    };

    /// <summary>Gives or takes a quest, whatever it requires.</summary>
    public void OverwriteQuest(int questId, bool isReleased, bool isGotReward)
    {
        if (!isReleased)
            quests.Remove(questId);
        else if (Master<QuestMaster>.GetOrDefault(questId) is { } master && QuestExtensions.GetSchedule(master).IsActive())
            quests.TryAdd(questId, new Quest(questId));
        RefreshConditions();
        GetQuest(questId)?.Overwrite(isGotReward);
    }

    /// <summary>Counts the stages anew and takes back what was given too early. True when anything was wrong.</summary>
    public bool FixBrokenData(Player player)
    {
        var isChanged = false;
        foreach (var quest in quests.Values.ToList())
        {
            foreach (var condition in quest.Conditions.Where(static condition => condition.HasMaster))
            {
                if (CountStages(player, condition.ConditionType) is { } count)
                    isChanged |= FixBrokenQuest(quest, condition, count);
            }
        }
        if (isChanged)
            RefreshConditions();
        return isChanged;
    }

    // All repairs must run, hence no shortcuts.
    private bool FixBrokenQuest(Quest quest, QuestCondition condition, int count) =>
        FixGlobalCount(condition, count) | quest.FixCompletion(this) | quest.FixGotReward(this) | FixReleased(quest, condition.ConditionType, count);

    private bool FixGlobalCount(QuestCondition condition, int count)
    {
        var isWrong = GetGlobalCount(condition.ConditionId) != count;
        SetGlobalCount(condition.ConditionId, count);
        return isWrong;
    }

    private bool FixReleased(Quest quest, QuestConditionType type, int count)
    {
        var required = quest.RequirementIds.Select(GetQuest).OfType<Quest>().SelectMany(static former => former.Conditions);
        return required.Any(condition => condition is { HasMaster: true, IsLocal: false } && condition.ConditionType == type && condition.CompleteCount > count)
            && quests.Remove(quest.Id);
    }
}
