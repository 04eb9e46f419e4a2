namespace Tovari.Content;

/// <summary>Checks that no level of a building is missing, because the game adds 1 to a building's id to find its next level.</summary>
internal static class LevelChecks
{
    public static void Run(MasterRegistry registry)
    {
        Run(registry, Master<MapElementMaster>.Dictionary);
        Run(registry, registry.ExtraMasters.GetByEventId(MapElementMasterType.Hard).Dictionary);
    }

    private static void Run(MasterRegistry registry, Dictionary<int, MapElementMaster> set)
    {
        foreach (var master in set.Values)
        {
            var entry = registry.GetEntry(master);
            if (master.Level is < 0 or > byte.MaxValue)
                entry.Report(nameof(master.Level), $"Must be from 0 to {byte.MaxValue}");
            else if (master.Level > 0 && !set.ContainsKey(master.Id - 1))
                entry.Report(nameof(master.Level), $"Level {master.Level - 1} is missing");
        }
    }
}
