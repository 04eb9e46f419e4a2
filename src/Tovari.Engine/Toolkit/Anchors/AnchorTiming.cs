namespace Tovari.Engine;

/// <summary>When an anchored object takes its place by itself.</summary>
public enum AnchorTiming
{
    /// <summary>Whenever it is enabled, and again when the window gets another size.</summary>
    WhenEnabled,

    /// <summary>In the first frame only.</summary>
    Once,

    /// <summary>For targets that move or grow.</summary>
    EveryFrame,
}
