namespace Tovari.Content;

/// <summary>Reads the table, or the folder of sheets, with the given name.</summary>
internal abstract class MasterReader(string name)
{
    public string Name => name;

    public void Read(ContentFile file, bool isSheet, MasterRegistry registry)
    {
        var entries = isSheet ? MasterFile.ReadSheet(file, registry.Mistakes) : MasterFile.ReadTable(file, registry.Mistakes);
        foreach (var entry in entries)
        {
            Read(entry, file, registry);
            entry.ReportUnknownFields();
        }
    }

    /// <summary>Empties the <see cref="Master{T}"/> that this reader fills, if any.</summary>
    public abstract void Clear();

    protected abstract void Read(MasterEntry entry, ContentFile file, MasterRegistry registry);
}
