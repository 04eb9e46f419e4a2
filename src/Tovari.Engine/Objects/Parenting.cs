namespace Tovari.Engine;

/// <summary>What an object keeps when it gets another parent.</summary>
public enum Parenting
{
    /// <summary>Its position, rotation and scale in the world.</summary>
    KeepWorld,

    /// <summary>Its position, rotation and scale relative to the parent.</summary>
    KeepLocal,

    /// <summary>Nothing: it moves to the parent's origin, unrotated and unscaled, and gets the parent's layer.</summary>
    Fresh,
}
