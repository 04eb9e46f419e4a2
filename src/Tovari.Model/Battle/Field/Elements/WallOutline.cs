namespace Tovari;

/// <summary>
/// Finds the walls of a group that units walk around about as fast as they break them. The way around the group is
/// measured once by labels that grow along its outline, and each wall then compares both its sides.
/// </summary>
public class WallOutline
{
    /// <summary>What breaking one wall costs, in steps of the way around.</summary>
    private const int CROSSING_COST = 15;

    /// <summary>The field in blocks as large as a wall, with one more on each side.</summary>
    private const int SIZE = Field.EXPECTED_WIDTH / 2 + 2;

    private const int LONGEST_OUTLINE = 16384;

    private static readonly int[] neighbours = [-SIZE - 1, -SIZE, -SIZE + 1, -1, 1, SIZE - 1, SIZE, SIZE + 1];

    private readonly bool[] isWall = new bool[SIZE * SIZE];
    private readonly List<int>?[] labels = new List<int>?[SIZE * SIZE];

    /// <summary>A wall found to be extraneous once stays so.</summary>
    public void MarkExtraneousWalls(List<Wall> group)
    {
        if (group.TrueForAll(wall => wall.Extraneous))
            return;
        foreach (var wall in group)
            isWall[GetBlock(wall)] = true;

        var length = LabelOutline(group.Min(GetBlock) - SIZE);
        foreach (var wall in group)
            wall.Extraneous |= !IsNeeded(GetBlock(wall), length);

        foreach (var block in group.Select(GetBlock))
        {
            isWall[block] = false;
            foreach (var neighbour in neighbours)
                labels[block + neighbour]?.Clear();
        }
    }

    private static int GetBlock(Wall wall)
    {
        wall.GetLeftTopPosition(out var x, out var y);
        return (y / 2 + 1) * SIZE + x / 2 + 1;
    }

    /// <summary>The shorter way between two labels of a closed outline.</summary>
    private static int GetWalkAroundDistance(int a, int b, int cycleLen) => Math.Min(Math.Abs(a - b), cycleLen - Math.Abs(a - b));

    /// <summary>Walks eastwards from above the first wall and keeps the walls on the right-hand side. Returns the last label.</summary>
    private int LabelOutline(int start)
    {
        var label = 2;
        AddLabel(start, label);
        var (current, ahead, right) = (start, 1, SIZE);
        for (var steps = 0; steps < LONGEST_OUTLINE; steps++)
        {
            var next = current + ahead;
            var corner = next + right;
            if (next == start)
                break;
            if (isWall[next] && isWall[corner])
            {
                (ahead, right) = (-right, ahead);
                continue;
            }

            if (!isWall[next])
                AddLabel(next, label += isWall[corner] ? 2 : 1);
            if (isWall[corner])
            {
                current = next;
                continue;
            }
            if (corner == start)
                break;
            AddLabel(corner, label += 2);
            (current, ahead, right) = (corner, right, -ahead);
        }
        return label;
    }

    private void AddLabel(int block, int label) => (labels[block] ??= []).Add(label);

    private bool IsNeeded(int wall, int length)
    {
        foreach (var way in neighbours)
        {
            if (!isWall[wall + way] && !IsPassable(wall, way, length))
                return true;
        }
        return false;
    }

    /// <summary>Whether it doesn't pay to break through from the block beside the wall to the one behind.</summary>
    private bool IsPassable(int wall, int way, int length)
    {
        var cost = CROSSING_COST;
        var behind = wall - way;
        for (; isWall[behind]; behind -= way)
            cost += CROSSING_COST;

        if (labels[wall + way] is { Count: > 0 } here && labels[behind] is { Count: > 0 } there)
            return here.Exists(a => there.Exists(b => GetWalkAroundDistance(a, b, length) <= cost));
        // One side lies within the group: look for a gap right beside the wall.
        var (besideA, besideB) = way switch
        {
            1 or -1 => (-SIZE, SIZE),
            -SIZE or SIZE => (-1, 1),
            _ => (Math.Sign(way) * SIZE, way - Math.Sign(way) * SIZE),
        };
        return !isWall[wall + besideA] || !isWall[wall + besideB];
    }
}
