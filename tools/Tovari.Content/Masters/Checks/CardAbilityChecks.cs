/*
 * Groups the card abilities by card symbol and sheet number, then checks each sheet's layout and
 * each ability's values. A second pass goes the other way, from cards to sheets, and finds cards
 * that should have abilities but have none. Both passes rely on card ids being the symbol times
 * 100 plus the evolution stage.
 */
namespace Tovari.Content;

/// <summary>Checks the abilities of cards, which players see on sheets. If two of them share a cell, one is invisible.</summary>
internal static class CardAbilityChecks
{
    /// <summary>A sheet with more than nine abilities has sixteen cells.</summary>
    private const int SmallSheetCellCount = 9;
    private const int LargeSheetCellCount = 16;

    public static void Run(MasterRegistry registry)
    {
        var sheets = Master<CardAbilityParamaterType>.GetList().ToLookup(static ability => (ability.CardSymbolId, ability.SheetNum));
        foreach (var sheet in sheets)
        {
            // Nine abilities still fit the small sheet, with positions 0 to 8. A tenth switches
            // the sheet to positions 0 to 15.
            var cellCount = sheet.Count() > SmallSheetCellCount ? LargeSheetCellCount : SmallSheetCellCount;
            var taken = new HashSet<int>();
            foreach (var ability in sheet)
            {
                var entry = registry.GetEntry(ability);
                // Add returns false for a position that is already taken, so of two abilities in
                // one cell the later one is reported.
                if (ability.SheetPosIndex < 0 || ability.SheetPosIndex >= cellCount || !taken.Add(ability.SheetPosIndex))
                    entry.Report(nameof(ability.SheetPosIndex), $"Must be from 0 to {cellCount - 1}, and different for each ability of the sheet");
                if (ability.SheetNum != 1 && !sheets.Contains((ability.CardSymbolId, ability.SheetNum - 1)))
                    entry.Report(nameof(ability.SheetNum), $"Sheet {ability.SheetNum - 1} is missing. Players would see an empty page in its place.");
                Check(ability, entry);
            }
        }
        // Ids that end in 02 are second evolution stages, so each symbol that can evolve is looked
        // at once: card 5000102 needs sheet 1 of symbol 50001.
        foreach (var (card, entry) in registry.All<CardType>().Where(static card => card.Master.Id % 100 == 2))
        {
            if (!sheets.Contains((card.Id / 100, 1)))
                entry.Report(nameof(card.Symbol), $"Cards that can evolve also learn abilities. Add a sheet to {nameof(CardAbilityParamaterType)} for the symbol {card.Id / 100}.");
        }
    }

    private static void Check(CardAbilityParamaterType ability, MasterEntry entry)
    {
        if (!Master<CardType>.Exists(ability.CardSymbolId * 100 + 1))
            entry.Report(nameof(ability.CardSymbolId), $"No card has the symbol {ability.CardSymbolId}");
        if (ability.Value < 1)
            entry.Report(nameof(ability.Value), "Must be at least 1. Otherwise the ability has no effect.");
        // Reports both mismatches: this logic without a category, and a category with any other
        // logic.
        if (ability.LogicType == CardAbilityLogicType.UnitWeakDamageUp != (ability.EnemyCategory != AbilityEnemyCategory.None))
            entry.Report(nameof(ability.EnemyCategory), $"Abilities with the logic {CardAbilityLogicType.UnitWeakDamageUp} need an enemy category, and all others must not have one");
        if (ability.UnlockMaterials.Count == 0 || ability.UnlockMaterials.Any(static material => !Master<CardAbilityMaterialType>.Exists(material.Key) || material.Value < 1))
            entry.Report(nameof(ability.UnlockMaterials), "Must contain existing card ability materials, each with an amount of at least 1");
    }
}
