namespace Tovari.Content;

/// <summary>Checks the castle levels. The buildings that a level allows must exist, and a higher level must not allow fewer of them.</summary>
internal static class CastleChecks
{
    // Players don't build these. For example, obstacles grow, and a tesla tower replaces a trap.
    private static readonly VKBuildingType[] NotBuildableTypes =
        [VKBuildingType.HQ, VKBuildingType.ObstacleType, VKBuildingType.ManaStorage, VKBuildingType.TeslaTower];

    public static void Run(MasterRegistry registry)
    {
        CastleMaster? previous = null;
        foreach (var (master, entry) in registry.All<MapElementMaster>().Where(m => m.Master.BuildingType == (int)VKBuildingType.Castle))
        {
            var castle = master.GetSpecialization(new CastleMaster())!;
            CheckBuildings(castle, previous, entry);
            if (castle.ExperienceRate <= 0)
                entry.Report(nameof(castle.ExperienceRate), "Must be greater than 0. Otherwise battles give no experience.");
            if (castle.MaxCardNum < previous?.MaxCardNum)
                entry.Report(nameof(castle.MaxCardNum), "Must not be less than at the previous castle level");
            if (!Master<MapElementMaster>.Exists((int)VKBuildingType.HQ | master.Level))
                entry.Report(nameof(master.Level), $"The headquarters has no level {master.Level}, which an attacker with this castle needs");
            previous = castle;
        }
        if (previous == null)
            registry.ReportTableMistake("MapElementMaster/Castle", "There is no castle. Add its levels to this file.");
        else
            CheckAllBuildingsAllowed(previous.GetMaxBuildingCounts(), registry);
    }

    /// <summary>Checks that the highest castle level allows every building that players can build, unless it has a release date.</summary>
    private static void CheckAllBuildingsAllowed(Dictionary<int, int> maxBuildingCounts, MasterRegistry registry)
    {
        foreach (var (master, entry) in registry.All<MapElementMaster>().Where(m => m.Master is { Level: 0, ReleaseDateTime: 0 }))
        {
            if (!NotBuildableTypes.Contains((VKBuildingType)master.BuildingType) && maxBuildingCounts.GetValueOrDefault(master.Id) == 0)
                entry.Report(nameof(master.Id), $"No castle level allows this building. Add {GetFieldName(master.Id)} to Castle.csv.");
        }
    }

    private static void CheckBuildings(CastleMaster castle, CastleMaster? previous, MasterEntry entry)
    {
        var counts = castle.GetMaxBuildingCounts();
        var previousCounts = previous?.GetMaxBuildingCounts() ?? [];
        // Only buildings that the previous level doesn't list, so that each missing building is reported once.
        foreach (var id in counts.Keys.Except(previousCounts.Keys).Where(id => !Master<MapElementMaster>.Exists(id)))
            entry.Report(GetFieldName(id), $"{nameof(MapElementMaster)} doesn't contain this building");
        foreach (var (id, count) in previousCounts)
        {
            if (counts.GetValueOrDefault(id) < count)
                entry.Report(GetFieldName(id), $"Must be at least {count}, as at the previous castle level, because players keep their buildings");
        }
    }

    private static string GetFieldName(int id) => $"BuildingStatus.{BuildingNames.GetName(id)}";
}
