namespace Tovari.Engine;

/// <summary>
/// An object that can be destroyed while others still refer to it. Check <see cref="EngineObjectExtensions.Exists"/> before using a stored reference.
/// </summary>
public abstract class EngineObject
{
    private static long lastId;

    /// <summary>Unique in the process and never used again.</summary>
    public long InstanceId { get; } = Interlocked.Increment(ref lastId);

    public abstract string Name { get; set; }

    internal Lifetime Lifetime { get; set; }

    public override string ToString() => $"{Name} ({GetType().Name})";
}
