using Tovari.Engine;

namespace Tovari;

/// <summary>An atlas from which the code selects pictures at runtime.</summary>
[TemplateRecord]
public sealed class MultiSpriteContainer
{
    public SpriteAtlas Atlas { get; set; } = null!;

    /// <summary>Material for renderers that show the pictures.</summary>
    public Material? MaskMaterial { get; set; }

    public Sprite? GetSprite(string name)
    {
        var sprite = Atlas.Find(name);
        if (sprite == null)
            DebugLog.LogWarning("見つかりませんでした　" + name);
        return sprite;
    }
}
