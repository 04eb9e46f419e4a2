using System.Collections;

namespace Tovari.Engine;

/// <summary>Names of assets with their extensions, in ordinal order. Finds the name that a path refers to.</summary>
public sealed class AssetNames : IReadOnlyList<string>
{
    private readonly List<string> names;
    private readonly HashSet<string> all;
    private readonly ILookup<string, string> namesByPathWithoutExtension;

    public AssetNames(IEnumerable<string> names)
    {
        this.names = [.. names.Order(StringComparer.Ordinal)];
        all = new HashSet<string>(this.names, StringComparer.OrdinalIgnoreCase);
        namesByPathWithoutExtension = this.names.ToLookup(RemoveExtension, StringComparer.OrdinalIgnoreCase);
    }

    public int Count => names.Count;

    public string this[int index] => names[index];

    /// <summary>Whether this exact name exists, ignoring case.</summary>
    public bool Contains(string name) => all.Contains(name);

    public IEnumerator<string> GetEnumerator() => names.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// Returns the name that a path refers to, or null. The name is either the path itself, or the path with one of the loader's extensions, which is
    /// appended or replaces the path's own extension. Ignores case.
    /// </summary>
    internal string? Find(string path, AssetLoader loader)
    {
        if (all.TryGetValue(path, out var exact) && (loader.AcceptsAllExtensions || IsLoadableBy(exact, loader)))
            return exact;
        return namesByPathWithoutExtension[path].FirstOrDefault(n => IsLoadableBy(n, loader)) ?? namesByPathWithoutExtension[RemoveExtension(path)].FirstOrDefault(n => IsLoadableBy(n, loader));
    }

    private static bool IsLoadableBy(string name, AssetLoader loader)
        => loader.Extensions.Any(e => name.EndsWith(e, StringComparison.OrdinalIgnoreCase));

    private static string RemoveExtension(string path)
    {
        var dot = path.LastIndexOf('.');
        // Ignores dots in folder names and at the start of the file name.
        return dot > path.LastIndexOf('/') + 1 ? path[..dot] : path;
    }
}
