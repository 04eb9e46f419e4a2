/*
 * Checks that the castle's building limits allow the base new players start with, and that their
 * first card can be used in a battle. Run groups the codes of the initial map by master id and
 * compares each count with the castle's limits, then calls CheckFirstTeam.
 */
namespace Tovari.Content;

/// <summary>Checks the base and the first team of new players.</summary>
internal static class StartingBaseChecks
{
    /// <summary>
    /// ItemSourceChecks also counts this card as one that players can get.
    /// </summary>
    public const int FirstCardId = 4000601;

    public static void Run(MasterRegistry registry)
    {
        // Without a castle the limits are empty and their comparison is skipped, but missing
        // buildings are still reported.
        var castle = Master<MapElementMaster>.GetOrDefault((int)VKBuildingType.Castle);
        var counts = castle?.GetSpecialization(new CastleMaster())?.GetMaxBuildingCounts() ?? [];
        // Codes of 0 are skipped. A building that occurs twice needs a limit of at least 2; one
        // without a limit counts as 0.
        foreach (var kind in Map.InitialData.Where(code => code != 0).GroupBy(InitialDataCodes.GetMasterId))
        {
            var name = $"{MapElementExtensions.ToMapType((VKBuildingType)kind.Key)}";
            if (!Master<MapElementMaster>.Exists(kind.Key))
                registry.ReportTableMistake(nameof(MapElementMaster), $"There is no {name} with the id {kind.Key}, but the base of new players contains one");
            else if (castle != null && name != nameof(MapType.Obstacle) && counts.GetValueOrDefault(kind.Key) < kind.Count())
                registry.GetEntry(castle).Report($"BuildingStatus.{(VKBuildingType)kind.Key}", $"Must be at least {kind.Count()}, the number in the base of new players");
        }
        CheckFirstTeam(registry);
    }

    private static void CheckFirstTeam(MasterRegistry registry)
    {
        // The wheat storages determine how much mana the cards of a team can cost.
        var storage = Master<MapElementMaster>.GetOrDefault((int)VKBuildingType.WheatStorage);
        // Null if there is no storage. The comparison with null below is false, so the storage
        // isn't null when it is reported.
        var mana = storage?.GetSpecialization(new ResourceStoreBuildingMaster())?.MaxMana;
        if (Master<CardType>.GetOrDefault(FirstCardId) is not { } card)
            return;
        if (mana < card.InitialMana)
            registry.GetEntry(storage!).Report("MaxMana", $"Must be at least {card.InitialMana}, the mana for the first card. Otherwise new players can't begin a battle.");
        if (!card.IsBattleContinueElement)
            registry.GetEntry(card).Report(nameof(card.IsBattleContinueElement), "Must be \"yes\". Otherwise a battle with only the first card ends immediately.");
    }
}
