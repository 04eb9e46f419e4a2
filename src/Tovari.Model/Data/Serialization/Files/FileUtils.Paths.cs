namespace Tovari;

public static partial class FileUtils
{
    public static bool HasExtension(string path) => FindExtension(path) > 0;

    /// <summary>Whether the path ends in exactly this extension, given without its dot; an empty one stands for none.</summary>
    public static bool IsExtension(string path, string ext)
    {
        var dot = FindExtension(path);
        return dot > 0 ? path.AsSpan(dot + 1).SequenceEqual(ext) : ext.Length == 0;
    }

    public static string RemoveExtension(string path) => HasExtension(path) ? path[..FindExtension(path)] : path;

    /// <summary>The extension may be given with or without its dot. A path that has one already stays as it is.</summary>
    public static string AddExtension(string path, string extension)
    {
        if (path.Length == 0 || extension.Length == 0 || HasExtension(path))
            return path;
        return extension.Contains('.') ? path + extension : $"{path}.{extension}";
    }

    public static string GetFolderFromPath(string path) => path[..Math.Max(path.LastIndexOf('/'), 0)];

    /// <summary>The folders of these paths in lower case, without the given start.</summary>
    public static HashSet<string> GetUniqueFolderSet(string[] paths, string trimStart)
    {
        var folders = new HashSet<string>();
        foreach (var path in paths.Where(p => p.Contains('/')))
        {
            var start = path.StartsWith(trimStart, StringComparison.Ordinal) ? trimStart.Length : 0;
            var end = path.LastIndexOf('/');
            // A file right in the trimmed folder: its slash has gone with the start.
            folders.Add(path[Math.Min(start, end)..end].ToLowerInvariant());
        }
        return folders;
    }

    /// <summary>Where the dot of the extension is; 0 or less when there is none. A leading dot belongs to the name.</summary>
    private static int FindExtension(string path)
    {
        var dot = path.LastIndexOf('.');
        return dot > path.LastIndexOf('/') ? dot : -1;
    }
}
