namespace Tovari.Engine;

/// <summary>When an anchored object is positioned automatically.</summary>
public enum AnchorTiming
{
    /// <summary>Whenever the object is enabled, and again when the program's window changes its size.</summary>
    WhenEnabled,

    /// <summary>Only in the first frame in which the object is enabled.</summary>
    Once,

    /// <summary>For targets that move or grow.</summary>
    EveryFrame,
}
