namespace Tovari.Content;

/// <summary>
/// Checks that building levels, evolution stages and generals' abilities cost no less than the ones before them, and that no evolution stage of a
/// spell is missing.
/// </summary>
internal static class PriceChecks
{
    public static void Run(MasterRegistry registry)
    {
        foreach (var (master, entry) in registry.All<MapElementMaster>().Where(static element => element.Master.Level > 0))
        {
            // Prices in different currencies can't be compared. Neither can the durations: a laboratory that costs gems is finished immediately.
            if (Master<MapElementMaster>.GetOrDefault(master.Id - 1) is not { } before || before.CostType != master.CostType)
                continue;
            Check(entry, nameof(master.Price), before.Price, master.Price);
            Check(entry, nameof(master.BuildDurationSpan), before.BuildDurationSpan, master.BuildDurationSpan);
        }
        foreach (var (card, entry) in registry.All<CardType>())
            CheckEvolution(card, entry);
        foreach (var (spell, entry) in registry.All<SpellType>().Where(static spell => spell.Master.Id % 100 != 1))
        {
            if (Master<SpellType>.GetOrDefault(spell.Id - 1) is { } before)
                Check(entry, nameof(spell.CreateCost), before.CreateCost, spell.CreateCost);
            else
                entry.Report(nameof(spell.Id), $"Evolution stage {spell.Id % 100 - 1} of this spell is missing");
        }
        foreach (var (ability, entry) in registry.All<GeneralAbilityType>())
        {
            if (Master<GeneralAbilityType>.GetOrDefault(ability.ParentId) is { } parent)
                Check(entry, nameof(ability.UnlockCost), parent.UnlockCost, ability.UnlockCost);
        }
    }

    private static void CheckEvolution(CardType card, MasterEntry entry)
    {
        // The evolution stages of a card have consecutive ids. The last stage can't evolve, so it needs no price.
        if (!Master<CardType>.Exists(card.Id + 1))
            return;
        if (card.EvolutionMaterialsLength == 0)
            entry.Report("EvolutionMaterials", $"Add the materials that the evolution to the card {card.Id + 1} consumes");
        if (Master<CardType>.GetOrDefault(card.Id - 1) is not { } previousStage)
            return;
        Check(entry, nameof(card.EvolutionMilkValue), previousStage.EvolutionMilkValue, card.EvolutionMilkValue);
        Check(entry, nameof(card.EvolutionTime), previousStage.EvolutionTime, card.EvolutionTime);
    }

    private static void Check(MasterEntry entry, string field, long previousPrice, long price)
    {
        if (price < previousPrice)
            entry.Report(field, $"Must not be less than {previousPrice}, the value of the previous level, stage or ability");
    }
}
