namespace Tovari.Engine;

/// <summary>What an object keeps when it gets another parent.</summary>
public enum Parenting
{
    /// <summary>It stays where it is in the world.</summary>
    KeepWorld,

    /// <summary>It takes the same place in the new parent's frame as it had in the old one's.</summary>
    KeepLocal,

    /// <summary>It lands on the parent's origin, unrotated and unscaled, and takes the parent's layer.</summary>
    Fresh,
}
