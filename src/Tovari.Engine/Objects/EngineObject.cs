namespace Tovari.Engine;

/// <summary>
/// What can be destroyed while others still hold a reference to it. Ask <see cref="EngineObjectExtensions.Exists"/>
/// before using a kept reference; a destroyed object can still be read without harm.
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
