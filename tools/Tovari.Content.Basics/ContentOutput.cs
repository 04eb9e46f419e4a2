namespace Tovari.Content;

/// <summary>What a job made, and which other files it looked into.</summary>
public sealed class ContentOutput(ContentCatalog catalog, IReadOnlyDictionary<string, ContentFile> files)
{
    public ContentCatalog Catalog { get; } = catalog;

    public List<(string Name, byte[] Bytes)> Assets { get; } = [];

    public HashSet<ContentFile> Dependencies { get; } = [];

    /// <summary>Another source to look into: the job is done again when that changes.</summary>
    public ContentFile? Consult(string path)
    {
        var file = files.GetValueOrDefault(path);
        if (file != null)
            Dependencies.Add(file);
        return file;
    }

    public void Add(string name, byte[] bytes) => Assets.Add((name, bytes));
}
