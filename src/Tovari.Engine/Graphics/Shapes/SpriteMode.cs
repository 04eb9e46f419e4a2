namespace Tovari.Engine;

/// <summary>How a sprite fills its rectangle.</summary>
public enum SpriteMode
{
    /// <summary>Stretched.</summary>
    Simple,

    /// <summary>The borders keep their size, if there is room.</summary>
    Sliced,

    /// <summary>Repeated.</summary>
    Tiled,

    /// <summary>Only a share of the sprite is visible, see <see cref="SpriteFill"/>.</summary>
    Filled,
}
