using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Reads the levels of map elements, such as buildings and trees. The name of a sheet is a <see cref="VKBuildingType"/>.</summary>
internal class MapElementMasters(string name = nameof(MapElementMaster)) : MasterReader(name)
{
    private const string StealLimitPrefix = "StealResourceLimits.";
    private const string BuildingCountPrefix = "BuildingStatus.";

    public override void Clear() => Master<MapElementMaster>.ForceClearAll();

    /// <summary>Sorts the buildings by the lowest castle level that allows them, because shops show them in this order.</summary>
    public static void SortByCastleLevel()
    {
        var castles = Master<MapElementMaster>.GetList().Where(master => master.BuildingType == (int)VKBuildingType.Castle);
        var allowedBuildings = castles.SelectMany(castle => castle.GetSpecialization(new CastleMaster())!.GetMaxBuildingCounts())
            .Where(status => status.Value > 0).Select(status => status.Key).Distinct().ToList();
        var sorted = Master<MapElementMaster>.GetList()
            .OrderBy(master => allowedBuildings.IndexOf(MapElementExtensions.GetBaseId(master)) is var place and >= 0 ? place : int.MaxValue).ToList();
        Master<MapElementMaster>.ForceClearAll();
        foreach (var master in sorted)
            Master<MapElementMaster>.Add(master.Id, master);
    }

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry)
    {
        if (!Enum.TryParse<VKBuildingType>(file.NameWithoutExtension, out var type))
        {
            var suggestion = Spelling.FormatSuggestion(file.NameWithoutExtension, Enum.GetNames<VKBuildingType>());
            registry.ReportTableMistake($"{Name}/{file.NameWithoutExtension}", $"There is no kind of building {file.NameWithoutExtension}{suggestion}");
            entry.IgnoreRemainingFields();
            return;
        }
        var id = (int)type | entry.Read("Variant", 0) << 16 | entry.Require<int>("Level");
        entry.SetComputed("Id", $"{id}");
        // All obstacles have the same type, and so have all statues.
        entry.SetComputed("BuildingType", $"{(int)type}");
        entry.SetComputed("SpecializationType", $"{BuildingKind.Find(type)!.Create().SpecializationType}");
        entry.Convert<DateTime>("ReleaseDateTime", date => $"{date.Ticks}");
        var resources = Enum.GetNames<ResourceType>().Select(name => (name, name));
        ConvertPairsToLists(entry, StealLimitPrefix, "StealResourceLimitsKeys", "StealResourceLimitsValues", resources);
        ConvertPairsToLists(entry, BuildingCountPrefix, "BuildingStatusIds", "BuildingStatusCounts", BuildingNames.All.Select(b => (b.Name, $"{b.Id}")));
        Add(id, TableWriter.Write<MapElementMaster>(entry), entry, registry);
    }

    protected virtual void Add(int id, MapElementMaster master, MasterEntry entry, MasterRegistry registry) => registry.Add(id, master, entry);

    /// <summary>Converts lines such as "BuildingStatus.Cannon, 3" to two lists, one of keys and one of values.</summary>
    private static void ConvertPairsToLists(
        MasterEntry entry, string prefix, string keysField, string valuesField, IEnumerable<(string Name, string Key)> names)
    {
        // Lines with an unknown name are never read, and therefore reported later.
        var known = names.Where(n => entry.HasField(prefix + n.Name)).ToList();
        if (known.Count == 0)
            return;
        entry.SetComputed(keysField, string.Join(';', known.Select(n => n.Key)));
        entry.SetComputed(valuesField, string.Join(';', known.Select(n => entry.Read(prefix + n.Name, 0))));
    }
}
