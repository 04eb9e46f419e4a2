namespace Tovari.Content;

/// <summary>The assets that a job has produced, and the source files that it has read besides its own.</summary>
public sealed class ContentOutput(ContentCatalog catalog, IReadOnlyDictionary<string, ContentFile> files)
{
    public ContentCatalog Catalog { get; } = catalog;

    public List<(string Name, byte[] Bytes)> Assets { get; } = [];

    public HashSet<ContentFile> Dependencies { get; } = [];

    /// <summary>Returns another source file, null if it doesn't exist. The job will run again when this file changes.</summary>
    public ContentFile? FindDependency(string path)
    {
        var file = files.GetValueOrDefault(path);
        if (file != null)
            Dependencies.Add(file);
        return file;
    }

    public void Add(string name, byte[] bytes) => Assets.Add((name, bytes));
}
