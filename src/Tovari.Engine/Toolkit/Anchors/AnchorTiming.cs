namespace Tovari.Engine;

/// <summary>When an anchored object is positioned automatically.</summary>
public enum AnchorTiming
{
    /// <summary>Whenever the object is enabled, and again when the program's window changes its size.</summary>
    WhenEnabled,

    /// <summary>Only when the object is first enabled.</summary>
    Once,

    /// <summary>For targets that move or grow.</summary>
    EveryFrame,
}
