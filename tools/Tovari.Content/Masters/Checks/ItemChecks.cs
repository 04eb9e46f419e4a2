/*
 * Checks the item masters against ids and enum values that the rest of the game relies on. Run
 * compares each fixed set, whether a range of ids, a list of ids or the values of an enum, with
 * the loaded records and reports what is absent. It then passes each produced resource to
 * CheckProductionBoostPrices, which compares the price row for boosting that resource with the
 * levels of its building. Mistakes are collected in the registry, so one failed check doesn't stop
 * the next.
 */
namespace Tovari.Content;

internal static class ItemChecks
{
    /// <summary>
    /// The ids are consecutive and start at 1, so 4 stands for the stamps 1, 2, 3 and 4.
    /// </summary>
    private const int InitialStampCount = 4;

    /// <summary>The materials in the sample rewards of <see cref="BattleMedalReward.CreateSample"/>.</summary>
    private static readonly int[] SampleRewardMaterialIds = [80000101, 80000102, 80000103, 80000104];

    /// <summary>
    /// Each value must also make a valid building type when CheckProductionBoostPrices shifts it
    /// into the upper bits.
    /// </summary>
    private static readonly ResourceType[] ProducedResources = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk];

    public static void Run(MasterRegistry registry)
    {
        foreach (var id in Enumerable.Range(1, InitialStampCount).Where(id => !Master<Stamp>.Exists(id)))
            registry.ReportTableMistake(nameof(Stamp), $"The stamp {id} is missing, although every player has it from the start");
        foreach (var id in SampleRewardMaterialIds.Where(id => !Master<EvolutionMaterialType>.Exists(id)))
            registry.ReportTableMistake(nameof(EvolutionMaterialType), $"The material {id} is missing, although the game's code uses it in sample rewards");
        // Except leaves the enum values that no material has, so a new value in the enum is
        // reported until a material uses it.
        foreach (var kind in Enum.GetValues<EvolutionMaterialKind>().Except(Master<EvolutionMaterialType>.GetList().Select(m => m.MaterialKind)))
            registry.ReportTableMistake(nameof(EvolutionMaterialType), $"The kind {kind} needs at least one material, because the first one defines the name of the kind");
        if (Master<ConstructionTimeTicketType>.GetList().Count == 0)
            registry.ReportTableMistake(nameof(ConstructionTimeTicketType), "Add at least one ticket, because the construction screens show one even to players without tickets");
        foreach (var type in Enum.GetValues<BoostBattleType>().Except(Master<BoostBattleTicketType>.GetList().Select(t => t.BoostType)))
            registry.ReportTableMistake(nameof(BoostBattleTicketType), $"There is no ticket that boosts {type}. Add one, because the menu for boosts shows a ticket of each type.");
        foreach (var resource in ProducedResources)
            CheckProductionBoostPrices(registry, resource);
    }

    private static void CheckProductionBoostPrices(MasterRegistry registry, ResourceType resource)
    {
        // Find returns the first row valid at the current time, or null. The result thus depends
        // on when the check runs: a row that has expired or hasn't started counts as missing.
        var cost = Master<BoostResourceCostMaster>.GetList().Find(c => c.ResourceType == resource && c.IsValidAt(TimeService.UtcNow));
        // The value of VKBuildingType for the building that produces this resource, such as GoldMine.
        var producerType = (int)resource << 16 | (int)MapType.ResourceProduction << 8;
        // Every level is a record of its own with the same BuildingType, so the number of records
        // is the number of levels. With 10 levels and 9 prices, the check below reports the row;
        // extra prices are accepted.
        var levels = Master<MapElementMaster>.GetList().Count(m => m.BuildingType == producerType);
        if (cost == null)
            registry.ReportTableMistake(nameof(BoostResourceCostMaster), $"No price for boosting the production of {resource} is valid today. Add a row.");
        else if (cost.RequiredGemsLength < levels)
            registry.GetEntry(cost).Report("RequiredGems", $"{(VKBuildingType)producerType} has {levels} levels. Add a price for each of them.");
    }
}
