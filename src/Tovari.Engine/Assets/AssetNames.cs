using System.Collections;

namespace Tovari.Engine;

/// <summary>Names of assets with their endings, in ordinal order, and the rules by which a path finds one of them.</summary>
public sealed class AssetNames : IReadOnlyList<string>
{
    private readonly List<string> names;
    private readonly HashSet<string> all;
    private readonly ILookup<string, string> byStem;

    public AssetNames(IEnumerable<string> names)
    {
        this.names = [.. names.Order(StringComparer.Ordinal)];
        all = new HashSet<string>(this.names, StringComparer.OrdinalIgnoreCase);
        byStem = this.names.ToLookup(StemOf, StringComparer.OrdinalIgnoreCase);
    }

    public int Count => names.Count;

    public string this[int index] => names[index];

    /// <summary>Whether there is this very name, but for upper and lower case.</summary>
    public bool Contains(string name) => all.Contains(name);

    public IEnumerator<string> GetEnumerator() => names.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// What the path means to a loader: the name itself, else the name with one of the loader's endings, behind the path
    /// or in place of its own ending. Upper and lower case are the same.
    /// </summary>
    internal string? Find(string path, AssetLoader loader)
    {
        if (all.TryGetValue(path, out var exact) && (loader.TakesAll || Fits(exact, loader)))
            return exact;
        return byStem[path].FirstOrDefault(n => Fits(n, loader)) ?? byStem[StemOf(path)].FirstOrDefault(n => Fits(n, loader));
    }

    private static bool Fits(string name, AssetLoader loader)
        => loader.Endings.Any(e => name.EndsWith(e, StringComparison.OrdinalIgnoreCase));

    private static string StemOf(string path)
    {
        var dot = path.LastIndexOf('.');
        return dot > path.LastIndexOf('/') + 1 ? path[..dot] : path;
    }
}
