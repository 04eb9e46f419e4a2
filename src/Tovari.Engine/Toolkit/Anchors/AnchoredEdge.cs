namespace Tovari.Engine;

/// <summary>The position of an edge, as an offset from a line through the target. Templates write "10", or "58,0" for 58 units from line 0.</summary>
/// <param name="Offset">In units, to the right or upwards.</param>
/// <param name="Line">From 0 at the target's left or bottom edge to 1 at the opposite one; NaN for the target's edge on the same side.</param>
public readonly record struct AnchoredEdge(float Offset, float Line = float.NaN)
{
    internal float GetPosition(float low, float high, float defaultLine)
        => low + (high - low) * (float.IsNaN(Line) ? defaultLine : Line) + Offset;
}
