namespace Tovari;

/// <summary>
/// Finds the walls of a group that don't hold units up, because walking around them takes no longer than breaking through. The blocks of 2 × 2 cells
/// around the group get ascending labels. The length of the path around a wall is calculated from the labels on both sides of the wall.
/// </summary>
public class WallOutline
{
    /// <summary>
    /// Cost of breaking one wall, in the unit of <see cref="labels"/>: the labels of neighbouring blocks along a straight wall differ by 2.
    /// </summary>
    private const int CROSSING_COST = 15;

    /// <summary>Width of the field in blocks of a wall's size, plus one on each side.</summary>
    private const int SIZE = Field.EXPECTED_WIDTH / 2 + 2;

    // Only prevents an endless loop: no outline needs so many steps.
    private const int MAX_OUTLINE_STEPS = 16384;

    private static readonly int[] neighbourOffsets = [-SIZE - 1, -SIZE, -SIZE + 1, -1, 1, SIZE - 1, SIZE, SIZE + 1];

    private readonly bool[] isWall = new bool[SIZE * SIZE];
    private readonly List<int>?[] labels = new List<int>?[SIZE * SIZE];

    /// <summary>Sets <see cref="Wall.Extraneous"/> where it applies, but never resets it.</summary>
    public void MarkExtraneousWalls(List<Wall> group)
    {
        if (group.TrueForAll(wall => wall.Extraneous))
            return;
        foreach (var wall in group)
            isWall[GetBlockIndex(wall)] = true;

        var length = LabelOutline(group.Min(GetBlockIndex) - SIZE);
        foreach (var wall in group)
            wall.Extraneous |= !DelaysUnits(GetBlockIndex(wall), length);

        foreach (var block in group.Select(GetBlockIndex))
        {
            isWall[block] = false;
            foreach (var neighbour in neighbourOffsets)
                labels[block + neighbour]?.Clear();
        }
    }

    private static int GetBlockIndex(Wall wall)
    {
        wall.GetLeftTopPosition(out var x, out var y);
        return (y / 2 + 1) * SIZE + x / 2 + 1;
    }

    /// <summary>Returns the length of the shorter path between two labels of a closed outline.</summary>
    private static int GetWalkAroundDistance(int a, int b, int cycleLen) => Math.Min(Math.Abs(a - b), cycleLen - Math.Abs(a - b));

    /// <summary>
    /// Gives ascending labels to the blocks around the walls, clockwise from the block above the first wall. Returns the last label, which is the
    /// length of the outline.
    /// </summary>
    private int LabelOutline(int start)
    {
        var label = 2;
        AddLabel(start, label);
        var (current, ahead, right) = (start, 1, SIZE);
        for (var steps = 0; steps < MAX_OUTLINE_STEPS; steps++)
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

    private bool DelaysUnits(int wall, int outlineLength)
    {
        foreach (var direction in neighbourOffsets)
        {
            if (!isWall[wall + direction] && !CanBeBypassed(wall, direction, outlineLength))
                return true;
        }
        return false;
    }

    /// <summary>Returns whether walking around takes no longer than breaking through the wall from the given side.</summary>
    private bool CanBeBypassed(int wall, int direction, int outlineLength)
    {
        var cost = CROSSING_COST;
        var behind = wall - direction;
        for (; isWall[behind]; behind -= direction)
            cost += CROSSING_COST;

        if (labels[wall + direction] is { Count: > 0 } frontLabels && labels[behind] is { Count: > 0 } backLabels)
            return frontLabels.Exists(a => backLabels.Exists(b => GetWalkAroundDistance(a, b, outlineLength) <= cost));
        // One side has no labels, because the walls enclose it: look for a gap next to the wall.
        var (besideA, besideB) = direction switch
        {
            1 or -1 => (-SIZE, SIZE),
            -SIZE or SIZE => (-1, 1),
            _ => (Math.Sign(direction) * SIZE, direction - Math.Sign(direction) * SIZE),
        };
        return !isWall[wall + besideA] || !isWall[wall + besideB];
    }
}
