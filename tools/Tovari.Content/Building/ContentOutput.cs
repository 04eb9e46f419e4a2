namespace Tovari.Content;

/// <summary>What a job made, and which other files it looked into.</summary>
public sealed class ContentOutput(ContentCatalog catalog)
{
    public ContentCatalog Catalog { get; } = catalog;

    public List<(string Name, byte[] Bytes)> Assets { get; } = [];

    public HashSet<ContentFile> Dependencies { get; } = [];

    public void Add(string name, byte[] bytes) => Assets.Add((name, bytes));
}
