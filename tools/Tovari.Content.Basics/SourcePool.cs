namespace Tovari.Content;

/// <summary>The source files that aren't assigned to a step yet.</summary>
public sealed class SourcePool
{
    private readonly List<ContentFile> left;

    public SourcePool(string folder)
    {
        var root = new DirectoryInfo(folder);
        left = root.EnumerateFiles("*", SearchOption.AllDirectories)
            .Select(f => new ContentFile(Path.GetRelativePath(root.FullName, f.FullName).Replace('\\', '/'), f.FullName))
            .Where(f => f.Ending != ".md" && !f.Path.Split('/').Any(p => p.StartsWith('.')))
            .OrderBy(f => f.Path, StringComparer.Ordinal)
            .ToList();
    }

    public IReadOnlyList<ContentFile> Left => left;

    /// <summary>Returns the matching files and removes them, so that later steps don't see them.</summary>
    public List<ContentFile> Take(Predicate<ContentFile> wanted)
    {
        var taken = left.FindAll(wanted);
        left.RemoveAll(wanted);
        return taken;
    }

    public List<ContentFile> Take(params string[] endings) => Take(f => endings.Contains(f.Ending, StringComparer.OrdinalIgnoreCase));
}
