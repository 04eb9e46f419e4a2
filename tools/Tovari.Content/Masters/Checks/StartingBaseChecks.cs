namespace Tovari.Content;

/// <summary>Checks the base that every new player gets, whose layout is defined in code, and the first team.</summary>
internal static class StartingBaseChecks
{
    public const int FirstCard = 4000601;

    public static void Run(MasterRegistry book)
    {
        var castle = Master<MapElementMaster>.GetOrDefault((int)VKBuildingType.Castle);
        var counts = castle?.GetSpecialization(new CastleMaster())?.GetBuildingStatus() ?? [];
        foreach (var kind in Map.InitialData.Where(code => code != 0).GroupBy(InitialDataCodes.GetMasterId))
        {
            var name = $"{MapElementExtensions.ToMapType((VKBuildingType)kind.Key)}";
            if (!Master<MapElementMaster>.Exists(kind.Key))
                book.ReportMissing(nameof(MapElementMaster), $"The first base holds a {name} with the master {kind.Key}, which is missing");
            else if (castle != null && name != nameof(MapType.Obstacle) && counts.GetValueOrDefault(kind.Key) < kind.Count())
                book.EntryOf(castle).Report($"BuildingStatus.{(VKBuildingType)kind.Key}", $"The first base holds {kind.Count()}");
        }
        CheckFirstTeam(book);
    }

    private static void CheckFirstTeam(MasterRegistry book)
    {
        var storage = Master<MapElementMaster>.GetOrDefault((int)VKBuildingType.WheatStorage);
        var mana = storage?.GetSpecialization(new ResourceStoreBuildingMaster())?.MaxMana;
        if (Master<CardType>.GetOrDefault(FirstCard) is not { } card)
            return;
        if (mana < card.InitialMana)
            book.EntryOf(storage!).Report("MaxMana", $"The first card costs {card.InitialMana}: no battle could begin");
        if (!card.IsBattleContinueElement)
            book.EntryOf(card).Report(nameof(card.IsBattleContinueElement), "A battle with the first card alone would end at once");
    }
}
