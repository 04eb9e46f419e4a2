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

/// <summary>
/// Finds one shortest way between two cells. For a further search call <see cref="Clear"/> first; changes of the map
/// are seen, but the map itself stays the one given at construction.
/// </summary>
public class AStarPathFinder
{
    private const int STRAIGHT = 5;
    private const int DIAGONAL = 7;

    private struct Cell
    {
        /// <summary>The cost from the start plus the estimate to the goal, while the cell is open.</summary>
        public int Score;
        public int Parent;
        /// <summary>The search that last saw the cell: its number while the cell is open, and its negative once it is closed.</summary>
        public int Search;
    }

    private readonly Map walkCostMap;
    private readonly short[] walkCostData;
    private readonly Cell[] cells;
    private readonly PosCostList opens = new(1024);

    /// <summary>Counts from 1, so that no cell must be cleared for the next one.</summary>
    private int search = 1;
    private CostMode costMode;
    private int startPos;
    private int goalPos;
    private int goalX;
    private int goalY;

    public AStarPathFinder(Map walkCostMap, CostMode costMode)
    {
        this.walkCostMap = walkCostMap;
        this.costMode = costMode;
        walkCostData = walkCostMap.GetData();
        cells = new Cell[walkCostData.Length];
    }

    /// <summary>From the start to the goal, both included; null when no way was found.</summary>
    public List<int>? Path { get; private set; }

    /// <summary>A cursor that stands on the start cell; the shared empty one when no way was found.</summary>
    public ITwoWayEnumerator<int> PathEnumerator
    {
        get
        {
            if (Path == null)
                return TwoWayListEnumerator<int>.Empty;
            var cursor = new TwoWayListEnumerator<int>(Path);
            cursor.MoveNext();
            return cursor;
        }
    }

    public void Clear(CostMode costMode)
    {
        this.costMode = costMode;
        Path = null;
        opens.Clear();
        search++;
    }

    /// <summary>Note the order: the goal comes first.</summary>
    public void Run(int goalPos, int startPos)
    {
        this.goalPos = goalPos;
        this.startPos = startPos;
        // Else the search would go through all that can be reached before it gives up.
        if (walkCostData[goalPos] == WalkCost.BLOCKED && goalPos != startPos)
            return;
        (goalX, goalY) = (goalPos % walkCostMap.Width, goalPos / walkCostMap.Width);
        Calculate();
    }

    private void Calculate()
    {
        var width = walkCostMap.Width;
        Open(startPos, startPos, GetHeuris(startPos % width, startPos / width));
        while (opens.PopLowest(out var pos, out var score))
        {
            if (cells[pos].Search == -search || cells[pos].Score != score)
                continue;
            cells[pos].Search = -search;
            if (pos == goalPos)
            {
                Path = CreatePath();
                return;
            }

            var (x, y) = (pos % width, pos / width);
            Expand(pos, x, y, score - GetHeuris(x, y));
        }
    }

    /// <summary>Row by row: the cell queued last is the first of equals to be expanded.</summary>
    private void Expand(int pos, int x, int y, int costToHere)
    {
        for (var dy = -1; dy <= 1; dy++)
        {
            for (var dx = -1; dx <= 1; dx++)
            {
                if ((dx | dy) == 0 || !walkCostMap.IsOnMap(x + dx, y + dy))
                    continue;
                var step = dx != 0 && dy != 0 ? DIAGONAL : STRAIGHT;
                Walk(pos, x + dx, y + dy, costToHere + step);
            }
        }
    }

    private void Walk(int from, int x, int y, int cost)
    {
        var pos = walkCostMap.GetPosFromXY(x, y);
        ref var cell = ref cells[pos];
        if (cell.Search == -search || !TryEnter(from, walkCostData[pos], ref cost))
            return;
        var score = cost + GetHeuris(x, y);
        if (cell.Search != search || score < cell.Score)
            Open(pos, from, score);
    }

    /// <summary>False when the walker can't step onto a cell with this walk cost; walls may raise the price.</summary>
    private bool TryEnter(int from, int walkCost, ref int cost)
    {
        if (walkCost == WalkCost.FREE || costMode == CostMode.WalkThroughWall)
            return walkCost != WalkCost.BLOCKED;
        if (walkCost == WalkCost.JUMPABLE)
            return walkCostData[from] <= WalkCost.JUMPABLE;
        if (walkCost == WalkCost.BLOCKED || costMode == CostMode.NotBreakableWall)
            return false;
        cost += STRAIGHT * walkCost;
        return true;
    }

    private void Open(int pos, int parent, int score)
    {
        cells[pos] = new Cell { Score = score, Parent = parent, Search = search };
        opens.Add(pos, score);
    }

    /// <summary>The cost of the way over open ground.</summary>
    private int GetHeuris(int x, int y)
    {
        var dx = Math.Abs(goalX - x);
        var dy = Math.Abs(goalY - y);
        return STRAIGHT * Math.Max(dx, dy) + (DIAGONAL - STRAIGHT) * Math.Min(dx, dy);
    }

    private List<int> CreatePath()
    {
        var found = new List<int> { goalPos };
        for (var pos = goalPos; pos != startPos; found.Add(pos))
            pos = cells[pos].Parent;
        found.Reverse();
        return found;
    }
}
