namespace Tovari;

/// <summary>The values of a walk-cost map. Every value above <see cref="JUMPABLE"/> is a wall that must be broken.</summary>
public static class WalkCost
{
    public const short BLOCKED = 0;
    public const short FREE = 1;
    /// <summary>
    /// A wall that the unit can jump over. <see cref="GridPathFinder"/> forbids steps from such a wall onto one that must be broken,
    /// <see cref="AStarPathFinder"/> those in the opposite direction.
    /// </summary>
    public const short JUMPABLE = 2;
    public const short WALL = 12;
}
