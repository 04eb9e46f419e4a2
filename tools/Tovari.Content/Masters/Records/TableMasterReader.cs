namespace Tovari.Content;

/// <summary>Reads masters that are stored as FlatBuffers tables.</summary>
internal class TableMasterReader<T>() : MasterReader(typeof(T).Name) where T : Table, new()
{
    public override void Clear() => Master<T>.ForceClearAll();

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry)
    {
        DeriveFields(entry);
        var id = entry.Require<int>("Id");
        registry.Add(id, TableWriter.Write<T>(entry), entry);
    }

    /// <summary>Adds the fields that are computed from others.</summary>
    protected virtual void DeriveFields(MasterEntry entry)
    {
    }
}
