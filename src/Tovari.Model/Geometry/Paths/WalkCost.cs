namespace Tovari;

/// <summary>What the cells of a walk-cost grid hold. Every value above <see cref="JUMPABLE"/> is a wall.</summary>
public static class WalkCost
{
    public const short BLOCKED = 0;
    public const short FREE = 1;
    /// <summary>A wall that the walker can jump. From it no step leads onto a wall that he can't.</summary>
    public const short JUMPABLE = 2;
    public const short WALL = 12;
}
