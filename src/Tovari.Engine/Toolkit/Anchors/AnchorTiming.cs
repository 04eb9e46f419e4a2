namespace Tovari.Engine;

/// <summary>When an anchored object is positioned automatically.</summary>
public enum AnchorTiming
{
    /// <summary>Whenever it is enabled, and again when the size of the window changes.</summary>
    WhenEnabled,

    /// <summary>In the first frame only.</summary>
    Once,

    /// <summary>For targets that move or grow.</summary>
    EveryFrame,
}
