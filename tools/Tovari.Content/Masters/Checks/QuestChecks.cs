/*
 * Checks that quests refer to existing conditions, quests and rewards, that repeated quests don't
 * start with progress from a required quest, and that condition texts can be formatted. Run goes
 * through the quests first and hands each one to CheckReward and InheritsCount, then goes through
 * the conditions for CheckText. Broken references are reported in the loops of Run, so
 * InheritsCount and GetLocalConditionTypes skip them instead of reporting them again.
 */
namespace Tovari.Content;

internal static class QuestChecks
{
    /// <summary>The daily quests that the home screen refers to.</summary>
    private static readonly int[] RequiredIds = [0, 2, 3, 4];

    public static void Run(MasterRegistry registry)
    {
        // These ids are fixed in code, so nothing in the tables would reveal that one of them was
        // deleted.
        foreach (var id in RequiredIds.Where(id => !Master<QuestMaster>.Exists(id)))
            registry.ReportTableMistake(nameof(QuestMaster), $"The game's code uses the quest {id}, which is missing");
        foreach (var (quest, entry) in registry.All<QuestMaster>())
        {
            // Each missing id gets its own report, so a quest with two broken conditions is listed
            // twice.
            for (var i = 0; i < quest.ConditionIdsLength; i++)
            {
                if (!Master<QuestConditionMaster>.Exists(quest.GetConditionIds(i)))
                    entry.Report("ConditionIds", $"There is no condition {quest.GetConditionIds(i)}");
            }
            for (var i = 0; i < quest.RequirementsLength; i++)
            {
                if (!Master<QuestMaster>.Exists(quest.GetRequirements(i)))
                    entry.Report("Requirements", $"There is no quest {quest.GetRequirements(i)}");
            }
            // The reward is checked even if a condition or requirement is broken, so one run shows
            // all of these mistakes.
            CheckReward(quest, entry);
            // Only a quest with a cycle longer than 0 ticks is reported. A quest without a cycle
            // may continue the count of the quest it requires.
            if (quest.CycleDurationTicks > 0 && InheritsCount(quest))
                entry.Report("Requirements", "Set Local to no for the condition of the required quest. It has the same type as a local condition of this repeated quest, so each repetition would start with the required quest's count instead of 0.");
        }
        foreach (var (condition, entry) in registry.All<QuestConditionMaster>())
            CheckText(condition, entry);
    }

    /// <summary>
    /// Returns whether this quest and a required quest have local conditions of the same type. If so, this quest starts with the required quest's
    /// count.
    /// </summary>
    private static bool InheritsCount(QuestMaster quest)
    {
        // Computed once, outside the query, because it is compared with the types of each required
        // quest.
        var localTypes = GetLocalConditionTypes(quest);
        // Looks only at the direct requirements, not at what those quests require in turn. One
        // shared type is enough: if this quest has the local types A and B and a required quest
        // has B and C, the result is true. Without requirements or local conditions it is false.
        return Enumerable.Range(0, quest.RequirementsLength).Select(quest.GetRequirements).Where(static id => Master<QuestMaster>.Exists(id))
            .Any(id => GetLocalConditionTypes(Master<QuestMaster>.Get(id)).Overlaps(localTypes));
    }

    /// <summary>
    /// Being a set, the result holds a type once even if several conditions share it, and it is
    /// empty if no condition is local.
    /// </summary>
    private static HashSet<QuestConditionType> GetLocalConditionTypes(QuestMaster quest) =>
        [.. Enumerable.Range(0, quest.ConditionIdsLength).Select(quest.GetConditionIds).Where(static id => Master<QuestConditionMaster>.Exists(id))
            .Select(static id => Master<QuestConditionMaster>.Get(id)).Where(static condition => condition.Local).Select(static condition => condition.ConditionType)];

    /// <summary>
    /// GetReward is tried with one object for each kind of reward, and a null result skips that
    /// check. A new kind of reward passes unchecked until it gets a check here.
    /// </summary>
    private static void CheckReward(QuestMaster quest, MasterEntry entry)
    {
        if (quest.RewardType == RewardDefinitionUnion.NONE)
            entry.Report(nameof(quest.RewardType), "A quest needs a reward. Otherwise players can't finish it.");
        if (quest.GetReward(new CardRewardDefinitionData2()) is { } cards && !Master<CardType>.Exists(cards.CardTypeId))
            entry.Report(nameof(cards.CardTypeId), $"There is no card {cards.CardTypeId}");
        // The two lists belong together by index, so 3 cards with 2 ratios would leave the last
        // card without a ratio.
        if (quest.GetReward(new CardRewardDefinitionData()) is { } randomCard && randomCard.CardTypeIdsLength != randomCard.RatiosLength)
            entry.Report("Ratios", "Must contain one value for each card");
        // Rewards in gold are multiplied by this value.
        if (quest.GetReward(new DailyQuestRewardDefinitionData()) is { Multiplier: < 1 })
            entry.Report(nameof(DailyQuestRewardDefinitionData.Multiplier), "Must be at least 1");
        // ItemExists also returns false for categories it doesn't list, so an item that exists in
        // such a category is reported too.
        if (quest.GetReward(new ItemRewardDefinitionData()) is { } item && !ItemExists(item.CategoryType, item.ItemId))
            entry.Report(nameof(item.ItemId), $"There is no item {item.ItemId} of the category {item.CategoryType} that quests can give");
    }

    /// <summary>Returns whether an item exists and is allowed as a reward. The categories are those of <see cref="ItemBox.CategoryType"/>.</summary>
    private static bool ItemExists(int category, int id) => category switch
    {
        0 => Master<EvolutionMaterialType>.Exists(id),
        1 => Master<LimitBreakingMaterialType>.Exists(id),
        2 => Master<ConstructionTimeTicketType>.Exists(id),
        3 => Master<BoostBattleTicketType>.Exists(id),
        8 => Master<CardAbilityMaterialType>.Exists(id),
        _ => false,
    };

    /// <summary>
    /// Formats the text with the amount 0 and a trivial formatter for times, only to see whether it
    /// throws. The result is discarded.
    /// </summary>
    private static void CheckText(QuestConditionMaster condition, MasterEntry entry)
    {
        // Only FormatException means a mistake in the text, such as {2} or an unclosed brace. Any
        // other exception ends the checks.
        try
        {
            condition.FormatFlavorText(0, time => $"{time}");
        }
        catch (FormatException)
        {
            entry.Report(nameof(condition.FlavorText), "The only valid placeholders are {0} for the remaining amount and {1} for the level");
        }
    }
}
