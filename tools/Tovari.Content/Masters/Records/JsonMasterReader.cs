namespace Tovari.Content;

/// <summary>Reads masters that the build writes to the master file as JSON.</summary>
internal class JsonMasterReader<T>() : MasterReader(typeof(T).Name) where T : class, new()
{
    public override void Clear() => Master<T>.ForceClearAll();

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry) =>
        registry.Add(entry.Require<int>("Id"), ObjectWriter.Fill(new T(), entry), entry);
}
