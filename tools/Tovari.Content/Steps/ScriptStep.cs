namespace Tovari.Content;

/// <summary>
/// Under "Stories", XML files are scripts that the game reads itself. They go into the packs as they are, but only when
/// they can be read at all.
/// </summary>
public sealed class ScriptStep : IContentStep
{
    private const string Folder = "Stories/";

    public IEnumerable<ContentJob> Plan(ContentTree tree)
        => tree.Take(f => f.Ending == ".xml" && f.Path.StartsWith(Folder, StringComparison.Ordinal)).Select(f => new ContentJob(f.Path, f, () =>
        {
            f.ReadXml();
            return f.ReadBytes();
        }));
}
