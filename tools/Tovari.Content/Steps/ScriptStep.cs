namespace Tovari.Content;

/// <summary>Packs the XML files under "Stories" that no earlier step builds. They stay unchanged, and only have to be valid XML.</summary>
public sealed class ScriptStep : IContentStep
{
    private const string Folder = "Stories/";

    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
        => pool.TakeFiles(f => f.Extension == ".xml" && f.Path.StartsWith(Folder, StringComparison.Ordinal)).Select(f => new ContentJob(f.Path, f, () =>
        {
            f.ReadXml();
            return f.ReadBytes();
        }));
}
