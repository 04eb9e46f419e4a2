namespace Tovari.Engine;

internal enum Lifetime : byte
{
    Alive,

    /// <summary>Marked for destruction at the end of the frame: gone for everyone who asks.</summary>
    Doomed,

    /// <summary>Running its destruction hooks, during which it counts as existing once more.</summary>
    Ending,

    Destroyed,
}
