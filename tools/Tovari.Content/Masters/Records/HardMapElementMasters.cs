namespace Tovari.Content;

/// <summary>The map elements of hard stages, written as the normal ones but kept apart.</summary>
internal sealed class HardMapElementMasters() : MapElementMasters("HardMapElementMaster")
{
    public override void Clear()
    {
    }

    protected override void Add(int id, MapElementMaster master, MasterEntry entry, MasterBook book)
    {
        var set = book.ExtraMasters.GetByEventId(MapElementMasterType.Hard);
        book.Add(id, master, entry, set.GetOrDefault, set.Add);
    }
}
