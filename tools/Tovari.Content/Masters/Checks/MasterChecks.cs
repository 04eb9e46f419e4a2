namespace Tovari.Content;

/// <summary>Runs all checks of the masters. Add a new check to the class for its subject, or add a new class to this list.</summary>
internal static class MasterChecks
{
    private static readonly Action<MasterRegistry>[] Checks =
    [
        LevelChecks.Run,
        CastleChecks.Run,
        BuildingChecks.Run,
        StartingBaseChecks.Run,
        CardChecks.Run,
        CardAbilityChecks.Run,
        SkillChecks.Run,
        GeneralChecks.Run,
        ItemChecks.Run,
        QuestChecks.Run,
        StageChecks.Run,
        PriceChecks.Run,
    ];

    public static void Run(MasterRegistry book)
    {
        if (!Master<MasterParams>.Exists(0))
            book.ReportMissing(nameof(MasterParams), "This table must contain a record with the id 0");
        Require<MapElementMaster>(book);
        Require<CardType>(book);
        Require<TierType>(book);
        Require<SkillType>(book);
        Require<GeneralType>(book);
        Require<EvolutionMaterialType>(book);
        Require<Stamp>(book);
        Require<QuestMaster>(book);
        Require<QuestConditionMaster>(book);
        if (book.Mistakes.Count > 0)
            return;
        foreach (var check in Checks)
            check(book);
    }

    /// <summary>Reports an empty table once, instead of once for every record that refers to it.</summary>
    private static void Require<T>(MasterRegistry book) where T : class
    {
        if (Master<T>.Dictionary.Count == 0)
            book.ReportMissing(typeof(T).Name, $"The game needs at least one record of the type {typeof(T).Name}");
    }
}
