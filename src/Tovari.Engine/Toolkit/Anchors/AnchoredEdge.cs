namespace Tovari.Engine;

/// <summary>Where an edge lies: so many units from a line through the target. Templates write "10", or "10,0.5" with the line.</summary>
/// <param name="Offset">To the right or upwards.</param>
/// <param name="Line">From 0 at the target's left or bottom edge to 1 at the opposite one; no number is the edge's own side.</param>
public readonly record struct AnchoredEdge(float Offset, float Line = float.NaN)
{
    internal float At(float low, float high, float ownSide)
        => low + (high - low) * (float.IsNaN(Line) ? ownSide : Line) + Offset;
}
