namespace Tovari.Content;

/// <summary>Reads masters that the built master file contains as JSON.</summary>
internal class ObjectKind<T>() : MasterKind(typeof(T).Name) where T : class, new()
{
    public override void Clear() => Master<T>.ForceClearAll();

    protected override void Read(MasterEntry entry, ContentFile file, MasterBook book) =>
        book.Add(entry.Require<int>("Id"), ObjectWriter.Fill(new T(), entry), entry);
}
