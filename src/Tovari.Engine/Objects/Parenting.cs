namespace Tovari.Engine;

/// <summary>The transform values that an object keeps when it gets another parent.</summary>
public enum Parenting
{
    /// <summary>Position, rotation and scale in the world.</summary>
    KeepWorldTransform,

    /// <summary>Position, rotation and scale relative to the parent.</summary>
    KeepLocalTransform,

    /// <summary>None: the object moves to the parent's origin, unrotated and unscaled, and gets the parent's layer.</summary>
    Reset,
}
