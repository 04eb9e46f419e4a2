namespace Tovari.Content;

internal static class ItemChecks
{
    private const int FreeStamps = 4;

    /// <summary>The materials that battles without a server give for medals.</summary>
    private static readonly int[] SampleMedals = [80000101, 80000102, 80000103, 80000104];

    private static readonly ResourceType[] Produced = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk];

    public static void Run(MasterRegistry book)
    {
        foreach (var id in Enumerable.Range(1, FreeStamps).Where(id => !Master<Stamp>.Exists(id)))
            book.ReportMissing(nameof(Stamp), $"Every player has the stamp {id}");
        foreach (var id in SampleMedals.Where(id => !Master<EvolutionMaterialType>.Exists(id)))
            book.ReportMissing(nameof(EvolutionMaterialType), $"Battles give the material {id}");
        foreach (var kind in Enum.GetValues<EvolutionMaterialKind>().Except(Master<EvolutionMaterialType>.GetList().Select(m => m.MaterialKind)))
            book.ReportMissing(nameof(EvolutionMaterialType), $"The kind {kind} takes its name from its first material");
        if (Master<ConstructionTimeTicketType>.GetList().Count == 0)
            book.ReportMissing(nameof(ConstructionTimeTicketType), "Builders' screens show a ticket");
        foreach (var type in Enum.GetValues<BoostBattleType>().Except(Master<BoostBattleTicketType>.GetList().Select(t => t.BoostType)))
            book.ReportMissing(nameof(BoostBattleTicketType), $"Screens show a ticket that boosts {type}");
        foreach (var resource in Produced)
            CheckBoost(book, resource);
    }

    private static void CheckBoost(MasterRegistry book, ResourceType resource)
    {
        var cost = Master<BoostResourceCostMaster>.GetList().Find(c => c.ResourceType == resource && c.IsIn(TimeService.UtcNow));
        var kind = (int)resource << 16 | (int)MapType.ResourceProduction << 8;
        var levels = Master<MapElementMaster>.GetList().Count(m => m.BuildingType == kind);
        if (cost == null)
            book.ReportMissing(nameof(BoostResourceCostMaster), $"No row of {resource} holds today");
        else if (cost.RequiredGemsLength < levels)
            book.EntryOf(cost).Report("RequiredGems", $"{(VKBuildingType)kind} has {levels} levels, each with a price");
    }
}
