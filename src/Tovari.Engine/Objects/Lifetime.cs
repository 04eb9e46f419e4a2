namespace Tovari.Engine;

internal enum Lifetime : byte
{
    Alive,

    /// <summary>Marked for destruction at the end of the frame. Doesn't count as existing any more.</summary>
    MarkedForDestruction,

    /// <summary>While <c>OnDisable</c> and <c>OnDestroy</c> run. The object counts as existing again.</summary>
    RunningLastHooks,

    Destroyed,
}
