using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The levels of buildings, walls, traps and obstacles. The name of the sheet is the kind of building.</summary>
internal class MapElementMasters(string name = nameof(MapElementMaster)) : MasterKind(name)
{
    private const string Amounts = "StealResourceLimits.";
    private const string Counts = "BuildingStatus.";

    public override void Clear() => Master<MapElementMaster>.ForceClearAll();

    /// <summary>Shops keep the order of the records: what the first castles allow comes first.</summary>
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

    protected override void Read(MasterEntry entry, ContentFile file, MasterBook book)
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
        // Obstacles and statues differ in their ids alone: the game asks for their kind.
        entry.Derive("BuildingType", $"{(int)type}");
        entry.Derive("SpecializationType", $"{BuildingKind.Find(type)!.Create().SpecializationType}");
        entry.Convert<DateTime>("ReleaseDateTime", date => $"{date.Ticks}");
        var resources = Enum.GetNames<ResourceType>().Select(name => (name, name));
        FoldPairs(entry, Amounts, "StealResourceLimitsKeys", "StealResourceLimitsValues", resources);
        FoldPairs(entry, Counts, "BuildingStatusIds", "BuildingStatusCounts", BuildingNames.All.Select(b => (b.Name, $"{b.Id}")));
        Add(id, TableWriter.Write<MapElementMaster>(entry), entry, book);
    }

    protected virtual void Add(int id, MapElementMaster master, MasterEntry entry, MasterBook book) => book.Add(id, master, entry);

    /// <summary>"BuildingStatus.Cannon" is written with its count on one line and stored in two lists side by side.</summary>
    private static void FoldPairs(
        MasterEntry entry, string prefix, string keys, string values, IEnumerable<(string Name, string Key)> names)
    {
        // A line with a wrong name is left unread and so reported.
        var known = names.Where(n => entry.Has(prefix + n.Name)).ToList();
        if (known.Count == 0)
            return;
        entry.Derive(keys, string.Join(';', known.Select(n => n.Key)));
        entry.Derive(values, string.Join(';', known.Select(n => entry.Read(prefix + n.Name, 0))));
    }
}
