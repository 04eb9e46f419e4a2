namespace Tovari;

/// <summary>A step to a neighbouring cell.</summary>
public readonly struct NeighborDelta(int dx, int dy)
{
    public readonly int dx = dx;
    public readonly int dy = dy;
    /// <summary>A diagonal step.</summary>
    public readonly bool isSkew = dx != 0 && dy != 0;

    /// <summary>Clockwise from the upper left. Ties between paths are broken by this order.</summary>
    internal static readonly NeighborDelta[] Clockwise =
        [new(-1, -1), new(0, -1), new(1, -1), new(1, 0), new(1, 1), new(0, 1), new(-1, 1), new(-1, 0)];
}
