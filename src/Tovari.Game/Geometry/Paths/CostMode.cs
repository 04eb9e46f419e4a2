namespace Tovari;

/// <summary>How a single walker treats walls.</summary>
public enum CostMode
{
    /// <summary>Walls cost no more than free ground.</summary>
    WalkThroughWall = 1,
    /// <summary>Walls can be crossed at the price of breaking them.</summary>
    BreakableWall = 2,
    NotBreakableWall = 3,
}
