namespace Tovari.Engine;

/// <summary>How a sprite fills its size.</summary>
public enum SpriteMode
{
    /// <summary>Stretched.</summary>
    Simple,

    /// <summary>The borders keep their size.</summary>
    Sliced,

    /// <summary>Repeated.</summary>
    Tiled,

    /// <summary>Cut off at an amount.</summary>
    Filled,
}
