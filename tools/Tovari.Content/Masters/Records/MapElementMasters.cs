using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Reads the levels of buildings, walls, traps and obstacles. The name of the sheet is the type of building.</summary>
internal class MapElementMasters(string name = nameof(MapElementMaster)) : MasterReader(name)
{
    private const string Amounts = "StealResourceLimits.";
    private const string Counts = "BuildingStatus.";

    public override void Clear() => Master<MapElementMaster>.ForceClearAll();

    /// <summary>Sorts the buildings by the first castle that allows them, because shops show them in this order.</summary>
    public static void SortByCastle()
    {
        var castles = Master<MapElementMaster>.GetList().Where(master => master.BuildingType == (int)VKBuildingType.Castle);
        var opened = castles.SelectMany(castle => castle.GetSpecialization(new CastleMaster())!.GetBuildingStatus())
            .Where(status => status.Value > 0).Select(status => status.Key).Distinct().ToList();
        var sorted = Master<MapElementMaster>.GetList()
            .OrderBy(master => opened.IndexOf(MapElementExtensions.GetBaseId(master)) is var place and >= 0 ? place : int.MaxValue).ToList();
        Master<MapElementMaster>.ForceClearAll();
        foreach (var master in sorted)
            Master<MapElementMaster>.Add(master.Id, master);
    }

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry book)
    {
        if (!Enum.TryParse<VKBuildingType>(file.ShortName, out var type))
        {
            var suggestion = Spelling.Suggest(file.ShortName, Enum.GetNames<VKBuildingType>());
            book.ReportMissing($"{Name}/{file.ShortName}", $"There is no kind of building {file.ShortName}{suggestion}");
            entry.Skip();
            return;
        }
        var id = (int)type | entry.Read("Variant", 0) << 16 | entry.Require<int>("Level");
        entry.Derive("Id", $"{id}");
        // The same for all obstacles and all statues, which differ only in their ids.
        entry.Derive("BuildingType", $"{(int)type}");
        entry.Derive("SpecializationType", $"{BuildingKind.Find(type)!.Create().SpecializationType}");
        entry.Convert<DateTime>("ReleaseDateTime", date => $"{date.Ticks}");
        var resources = Enum.GetNames<ResourceType>().Select(name => (name, name));
        FoldPairs(entry, Amounts, "StealResourceLimitsKeys", "StealResourceLimitsValues", resources);
        FoldPairs(entry, Counts, "BuildingStatusIds", "BuildingStatusCounts", BuildingNames.All.Select(b => (b.Name, $"{b.Id}")));
        Add(id, TableWriter.Write<MapElementMaster>(entry), entry, book);
    }

    protected virtual void Add(int id, MapElementMaster master, MasterEntry entry, MasterRegistry book) => book.Add(id, master, entry);

    /// <summary>Converts lines such as "BuildingStatus.Cannon" with their numbers to two lists, one of keys and one of values.</summary>
    private static void FoldPairs(
        MasterEntry entry, string prefix, string keys, string values, IEnumerable<(string Name, string Key)> names)
    {
        // Lines with an unknown name are never read, and therefore reported later.
        var known = names.Where(n => entry.Has(prefix + n.Name)).ToList();
        if (known.Count == 0)
            return;
        entry.Derive(keys, string.Join(';', known.Select(n => n.Key)));
        entry.Derive(values, string.Join(';', known.Select(n => entry.Read(prefix + n.Name, 0))));
    }
}
