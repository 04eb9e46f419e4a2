namespace Tovari.Content;

/// <summary>Packs the XML files under "Stories" unchanged, if they are valid XML. They are scripts that the game reads itself.</summary>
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
