using Tovari.Engine;

namespace Tovari;

/// <summary>What widgets show. Null leaves a thing as the template has it.</summary>
public class GUIViewInfo : GUIInfo
{
    public string? Text { get; set; }

    public Font? Font { get; set; }

    /// <summary>Of a bar, 0 to 1. A bar that is named always gets it.</summary>
    public float Value { get; set; }

    public Texture? Texture { get; set; }

    public string? SpriteName { get; set; }

    /// <summary>Sprites take it only together with a sprite name.</summary>
    public Color? Color { get; set; }

    /// <summary>Of a label's outline, or of its shadow when it has no outline.</summary>
    public Color? EffectColor { get; set; }

    /// <summary>The element's place in its list.</summary>
    public int? Index { get; set; }

    public SpriteAtlas? Atlas { get; set; }

    /// <summary>Gives a sprite the size of its new picture.</summary>
    public bool MakePixelPerfect { get; set; } = true;

    public bool MakePixelPerfectTexture { get; set; }

    /// <summary>Takes the place of <see cref="Texture"/>.</summary>
    public ITextureData? UnitTextureData { get; set; }

    /// <summary>Whether labels read colour codes.</summary>
    public bool SupportEncoding { get; set; } = true;
}
