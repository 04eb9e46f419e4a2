namespace Tovari;

public static partial class FileUtils
{
    public static bool HasExtension(string path) => FindExtensionPosition(path) > 0;

    /// <summary>Returns whether the path has this extension, given without its dot. An empty one matches paths without extension.</summary>
    public static bool IsExtension(string path, string ext)
    {
        var dot = FindExtensionPosition(path);
        return dot > 0 ? path.AsSpan(dot + 1).SequenceEqual(ext) : ext.Length == 0;
    }

    public static string RemoveExtension(string path) => HasExtension(path) ? path[..FindExtensionPosition(path)] : path;

    /// <summary>Adds an extension, given with or without its dot, unless the path already has one.</summary>
    public static string AddExtension(string path, string extension)
    {
        if (path.Length == 0 || extension.Length == 0 || HasExtension(path))
            return path;
        return extension.Contains('.') ? path + extension : $"{path}.{extension}";
    }

    public static string GetFolderFromPath(string path) => path[..Math.Max(path.LastIndexOf('/'), 0)];

    /// <summary>Returns the folders of the paths in lower case, without the prefix <paramref name="trimStart"/>.</summary>
    public static HashSet<string> GetUniqueFolderSet(string[] paths, string trimStart)
    {
        var folders = new HashSet<string>();
        foreach (var path in paths.Where(p => p.Contains('/')))
        {
            var start = path.StartsWith(trimStart, StringComparison.Ordinal) ? trimStart.Length : 0;
            var end = path.LastIndexOf('/');
            // If the file is directly in the folder trimStart, start is after the last slash, and so greater than end.
            folders.Add(path[Math.Min(start, end)..end].ToLowerInvariant());
        }
        return folders;
    }

    /// <summary>
    /// Returns the position of the extension's dot; 0 or less if there is no extension. A dot at the start of the path belongs to the name.
    /// </summary>
    private static int FindExtensionPosition(string path)
    {
        var dot = path.LastIndexOf('.');
        return dot > path.LastIndexOf('/') ? dot : -1;
    }
}
