namespace Tovari.Content;

/// <summary>Runs the checks of the masters. Add a new check to the class for its subject, or add a new class to the list below.</summary>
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

    public static void Run(MasterRegistry registry)
    {
        if (!Master<MasterParams>.Exists(0))
            registry.ReportTableMistake(nameof(MasterParams), "This table must contain a record with the id 0");
        RequireRecords<MapElementMaster>(registry);
        RequireRecords<CardType>(registry);
        RequireRecords<TierType>(registry);
        RequireRecords<SkillType>(registry);
        RequireRecords<GeneralType>(registry);
        RequireRecords<EvolutionMaterialType>(registry);
        RequireRecords<Stamp>(registry);
        RequireRecords<QuestMaster>(registry);
        RequireRecords<QuestConditionMaster>(registry);
        if (registry.Mistakes.Count > 0)
            return;
        foreach (var check in Checks)
            check(registry);
    }

    /// <summary>Reports an empty table, because the checks would otherwise report every record that refers to it.</summary>
    private static void RequireRecords<T>(MasterRegistry registry) where T : class
    {
        if (Master<T>.Dictionary.Count == 0)
            registry.ReportTableMistake(typeof(T).Name, $"The game needs at least one record of the type {typeof(T).Name}");
    }
}
