namespace Tovari.Content;

/// <summary>The source files that no step has removed yet.</summary>
public sealed class SourcePool
{
    private readonly List<ContentFile> remainingFiles;

    public SourcePool(string folder)
    {
        var root = new DirectoryInfo(folder);
        remainingFiles = root.EnumerateFiles("*", SearchOption.AllDirectories)
            .Select(f => new ContentFile(Path.GetRelativePath(root.FullName, f.FullName).Replace('\\', '/'), f.FullName))
            .Where(f => f.Extension != ".md" && !f.Path.Split('/').Any(p => p.StartsWith('.')))
            .OrderBy(f => f.Path, StringComparer.Ordinal)
            .ToList();
    }

    public IReadOnlyList<ContentFile> RemainingFiles => remainingFiles;

    /// <summary>Returns the matching files and removes them, so that later steps don't see them.</summary>
    public List<ContentFile> TakeFiles(Predicate<ContentFile> wanted)
    {
        var taken = remainingFiles.FindAll(wanted);
        remainingFiles.RemoveAll(wanted);
        return taken;
    }

    public List<ContentFile> TakeFiles(params string[] extensions) => TakeFiles(f => extensions.Contains(f.Extension, StringComparer.OrdinalIgnoreCase));
}
