using Tovari.Engine;

namespace Tovari;

/// <summary>Settings for widgets. A setting that is null changes nothing.</summary>
public class GUIViewInfo : GUIInfo
{
    public string? Text { get; set; }

    public Font? Font { get; set; }

    /// <summary>Value of a progress bar, from 0 to 1. If it isn't set, the bar becomes empty.</summary>
    public float Value { get; set; }

    public Texture? Texture { get; set; }

    public string? SpriteName { get; set; }

    /// <summary>Ignored for sprites unless <see cref="SpriteName"/> is set, too.</summary>
    public Color? Color { get; set; }

    /// <summary>Colour of a label's outline, or of its shadow if it has no outline.</summary>
    public Color? EffectColor { get; set; }

    /// <summary>New value for <see cref="VKUIElementComponent.Index"/>.</summary>
    public int? Index { get; set; }

    public SpriteAtlas? Atlas { get; set; }

    /// <summary>Whether a sprite gets the size of its new picture.</summary>
    public bool MakePixelPerfect { get; set; } = true;

    public bool MakePixelPerfectTexture { get; set; }

    /// <summary>If this picture is set, <see cref="Texture"/> is ignored.</summary>
    public ITextureData? UnitTextureData { get; set; }

    /// <summary>Whether labels interpret tags, such as colour codes.</summary>
    public bool SupportEncoding { get; set; } = true;
}
