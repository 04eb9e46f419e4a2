namespace Tovari.Content;

/// <summary>Reads the map elements of hard stages. They have the same format as the normal ones, but are stored separately.</summary>
internal sealed class HardMapElementMasters() : MapElementMasters("HardMapElementMaster")
{
    public override void Clear()
    {
    }

    protected override void Add(int id, MapElementMaster master, MasterEntry entry, MasterRegistry registry)
    {
        var set = registry.ExtraMasters.GetByEventId(MapElementMasterType.Hard);
        registry.Add(id, master, entry, set.GetOrDefault, set.Add);
    }
}
