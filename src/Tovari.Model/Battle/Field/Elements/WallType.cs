namespace Tovari;

/// <summary>Shape of a wall, which depends on the directions in which it has neighbours. Walls of the same shape share one object.</summary>
public class WallType
{
    // For each direction, the part of the wall from its centre to a neighbour on that side, row by row. 1 marks a target point.
    private static readonly (Direction4 Direction, string Arm)[] arms =
    [
        (Direction4.Up, "0110 0110 0110 0000"),
        (Direction4.Right, "0000 0111 0111 0000"),
        (Direction4.Down, "0000 0110 0110 0110"),
        (Direction4.Left, "0000 1110 1110 0000"),
    ];

    private static readonly WallType[] shapes = [.. Enumerable.Range(0, 16).Select(mask => new WallType((Direction4)mask))];

    private WallType(Direction4 directions)
    {
        foreach (var (direction, arm) in arms)
        {
            if ((directions & direction) != 0)
                Add(arm);
        }
    }

    /// <summary>Marks the target points on the wall by row and column, half a cell apart. Shared, so it must not be changed.</summary>
    public bool[,] Matrix { get; } = new bool[4, 4];

    public static WallType Get(Direction4 aroundWallDirections) => shapes[(int)aroundWallDirections];

    private void Add(string arm)
    {
        foreach (var cell in new VectorInt2(4, 4).All())
            Matrix[cell.y, cell.x] |= arm[5 * cell.y + cell.x] == '1';
    }
}
