using Velmora;

namespace Tovari.Content;

/// <summary>Checks that players can get every card, evolution material and ability material somewhere.</summary>
internal static class ItemSourceChecks
{
    /// <param name="towns">The towns that players can attack. Some contain ability materials that players can win.</param>
    public static void Run(MasterRegistry registry, IEnumerable<Player> towns)
    {
        var cards = new HashSet<int>([StartingBaseChecks.FirstCardId, .. TutorialData.PRESENT_CARD_ID_LIST]);
        var items = towns.SelectMany(static town => town.ItemBox.ItemDic)
            .SelectMany(static category => category.Value.Keys.Select(id => (category.Key, id))).ToHashSet();
        foreach (var reward in GetStages().SelectMany(GetRewards))
        {
            if (reward.RewardType == MedalRewardType.Card)
                cards.Add(reward.Id);
            else if (Enum.TryParse<ItemBox.CategoryType>($"{reward.RewardType}", out var category))
                items.Add((category, reward.Id));
        }
        foreach (var quest in Master<QuestMaster>.GetList())
        {
            if (quest.GetReward(new CardRewardDefinitionData2()) is { } reward)
                cards.Add(reward.CardTypeId);
            if (quest.GetReward(new ItemRewardDefinitionData()) is { } item)
                items.Add(((ItemBox.CategoryType)item.CategoryType, item.ItemId));
        }

        // Only the first evolution stage of each card: players get the others by evolution, whose materials are checked below.
        foreach (var (card, entry) in registry.All<CardType>().Where(static card => card.Master.Id % 100 == 1))
            Check(cards.Contains(card.Id), entry, "card");
        foreach (var (material, entry) in registry.All<EvolutionMaterialType>())
            Check(items.Contains((ItemBox.CategoryType.EvolutionMaterial, material.Id)), entry, "material");
        foreach (var (material, entry) in registry.All<CardAbilityMaterialType>())
            Check(items.Contains((ItemBox.CategoryType.CardAbilityMaterial, material.Id)), entry, "material");
    }

    /// <summary>Returns the stages of the main, side and limited stories.</summary>
    private static IEnumerable<IStoryStage> GetStages() =>
        Master<CampaignChapter>.GetList().Concat<IStoryChapter>(Master<SideStoryChapter>.GetList()).Concat(Master<LimitedStoryChapter>.GetList())
            .SelectMany(static chapter => chapter.Stages);

    private static IEnumerable<StoryMedalReward> GetRewards(IStoryStage stage) =>
        stage.MedalRewards.Concat(stage.ClearTimeRewards.Select(static time => time.Reward));

    private static void Check(bool isAvailable, MasterEntry entry, string itemKind)
    {
        if (!isAvailable)
            entry.Report("Id", $"Players can't get this {itemKind} anywhere. Add it to the rewards of a stage or quest, or to a town.");
    }
}
