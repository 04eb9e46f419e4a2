namespace Tovari.Engine;

/// <summary>A set of named sprites that share textures.</summary>
public sealed class SpriteAtlas : EngineObject
{
    private readonly Sprite[] sprites;

    public SpriteAtlas(string name, IEnumerable<Sprite> sprites)
    {
        Name = name;
        this.sprites = [.. sprites.OrderBy(s => s.Name, StringComparer.Ordinal)];
        foreach (var sprite in this.sprites)
            sprite.Atlas = this;
    }

    public override string Name { get; set; }

    /// <summary>Sorted by name, in ordinal order.</summary>
    public IReadOnlyList<Sprite> Sprites => sprites;

    /// <summary>Case-sensitive. Returns null for an unknown name.</summary>
    public Sprite? Find(string name)
    {
        var (low, high) = (0, sprites.Length - 1);
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var order = string.CompareOrdinal(sprites[middle].Name, name);
            if (order == 0)
                return sprites[middle];
            if (order < 0)
                low = middle + 1;
            else
                high = middle - 1;
        }
        return null;
    }
}
