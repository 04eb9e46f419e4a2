using System.Security.Cryptography;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The assets to which sources can refer. The asset names in sources are checked against it.</summary>
public sealed class ContentCatalog : IAssetCatalog
{
    private readonly AssetNames names;

    /// <summary>The names of objects inside assets, such as "atlas:sprite" for a sprite of an atlas.</summary>
    private readonly HashSet<string> subAssetNames;

    public ContentCatalog(IReadOnlyList<ContentJob> jobs)
    {
        names = new AssetNames(jobs.SelectMany(j => j.Names));
        subAssetNames = new HashSet<string>(jobs.SelectMany(j => j.SubAssetNames), StringComparer.OrdinalIgnoreCase);
        var all = string.Join('\n', names.Concat(subAssetNames.Order(StringComparer.Ordinal)));
        NamesHash = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(all)));
    }

    public string NamesHash { get; }

    /// <summary>Returns the full name of the asset that a path refers to; null if there is none of this type.</summary>
    public string? Find(Type type, string path) => names.Find(path, AssetLoaders.Find(type)!);

    public bool Contains(Type type, string path)
    {
        if (type != typeof(Sprite) || path.IndexOf(':') is not (>= 0 and var colon))
            return Find(type, path) != null;
        return Find(typeof(SpriteAtlas), path[..colon]) is { } atlas && subAssetNames.Contains(atlas + path[colon..]);
    }

    public string FormatSuggestion(Type type, string path)
    {
        if (type != typeof(Sprite) || path.IndexOf(':') is not (>= 0 and var colon))
            return Spelling.FormatSuggestion(path, GetNames(type));
        if (Find(typeof(SpriteAtlas), path[..colon]) is not { } atlas)
            return Spelling.FormatSuggestion(path[..colon], GetNames(typeof(SpriteAtlas)));
        var sprites = subAssetNames.Where(n => n.StartsWith(atlas + ":", StringComparison.OrdinalIgnoreCase)).Select(n => n[(atlas.Length + 1)..]);
        return Spelling.FormatSuggestion(path[(colon + 1)..], [.. sprites.Order(StringComparer.Ordinal)]);
    }

    private List<string> GetNames(Type type)
    {
        var extensions = AssetLoaders.Find(type)!.Extensions;
        return [.. names.Where(n => extensions.Contains(Path.GetExtension(n))).Select(n => Path.ChangeExtension(n, null))];
    }
}
