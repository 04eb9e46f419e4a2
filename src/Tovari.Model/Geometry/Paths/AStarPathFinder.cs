namespace Tovari;

/// <summary>How a path finder treats walls.</summary>
public enum CostMode
{
    /// <summary>Walls cost no more than free ground.</summary>
    WalkThroughWall = 1,
    /// <summary>Paths can lead through walls that must be broken, at a higher cost.</summary>
    BreakableWall = 2,
    NotBreakableWall = 3,
}

/// <summary>
/// Finds a path with the lowest cost between two cells. Call <see cref="Clear"/> before each further search. The map may change between searches.
/// </summary>
public class AStarPathFinder
{
    private const int STRAIGHT_COST = 5;
    private const int DIAGONAL_COST = 7;

    private struct Cell
    {
        /// <summary>The cost from the start plus the estimated cost to the goal.</summary>
        public int Score;
        public int Parent;
        /// <summary>Number of the last search that has reached the cell; negative if that search has closed it.</summary>
        public int LastSearchNumber;
    }

    private readonly Map walkCostMap;
    private readonly short[] walkCostData;
    private readonly Cell[] cells;
    private readonly PosCostList opens = new(1024);

    /// <summary>Number of the current search, from 1. Cells of earlier searches count as new, so that they needn't be cleared.</summary>
    private int currentSearchNumber = 1;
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

    /// <summary>The cells from the start to the goal, both included; null if no path was found.</summary>
    public List<int>? Path { get; private set; }

    /// <summary>An enumerator that is already at the start cell; a shared empty one if no path was found.</summary>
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
        currentSearchNumber++;
    }

    /// <param name="goalPos">The goal. Note that it is the first parameter.</param>
    public void Run(int goalPos, int startPos)
    {
        this.goalPos = goalPos;
        this.startPos = startPos;
        // Without this check, the search would visit all reachable cells before it fails.
        if (walkCostData[goalPos] == WalkCost.BLOCKED && goalPos != startPos)
            return;
        (goalX, goalY) = (goalPos % walkCostMap.Width, goalPos / walkCostMap.Width);
        Calculate();
    }

    private void Calculate()
    {
        var width = walkCostMap.Width;
        OpenCell(startPos, startPos, GetHeuris(startPos % width, startPos / width));
        while (opens.PopLowest(out var pos, out var score))
        {
            if (cells[pos].LastSearchNumber == -currentSearchNumber || cells[pos].Score != score)
                continue;
            cells[pos].LastSearchNumber = -currentSearchNumber;
            if (pos == goalPos)
            {
                Path = CreatePath();
                return;
            }

            var (x, y) = (pos % width, pos / width);
            VisitNeighbors(pos, x, y, score - GetHeuris(x, y));
        }
    }

    /// <summary>Row by row. The order matters: among cells with equal scores, the one that was added last is expanded first.</summary>
    private void VisitNeighbors(int pos, int x, int y, int costToHere)
    {
        for (var dy = -1; dy <= 1; dy++)
        {
            for (var dx = -1; dx <= 1; dx++)
            {
                if ((dx | dy) == 0 || !walkCostMap.IsOnMap(x + dx, y + dy))
                    continue;
                var step = dx != 0 && dy != 0 ? DIAGONAL_COST : STRAIGHT_COST;
                Walk(pos, x + dx, y + dy, costToHere + step);
            }
        }
    }

    private void Walk(int from, int x, int y, int cost)
    {
        var pos = walkCostMap.GetPosFromXY(x, y);
        ref var cell = ref cells[pos];
        if (cell.LastSearchNumber == -currentSearchNumber || !CanEnter(from, walkCostData[pos], ref cost))
            return;
        var score = cost + GetHeuris(x, y);
        if (cell.LastSearchNumber != currentSearchNumber || score < cell.Score)
            OpenCell(pos, from, score);
    }

    /// <summary>Returns whether a unit can enter a cell with this walk cost. If it has to break a wall, increases the cost.</summary>
    private bool CanEnter(int from, int walkCost, ref int cost)
    {
        if (walkCost == WalkCost.FREE || costMode == CostMode.WalkThroughWall)
            return walkCost != WalkCost.BLOCKED;
        // Units can't jump onto a wall from one that they have to break.
        if (walkCost == WalkCost.JUMPABLE)
            return walkCostData[from] <= WalkCost.JUMPABLE;
        if (walkCost == WalkCost.BLOCKED || costMode == CostMode.NotBreakableWall)
            return false;
        cost += STRAIGHT_COST * walkCost;
        return true;
    }

    private void OpenCell(int pos, int parent, int score)
    {
        cells[pos] = new Cell { Score = score, Parent = parent, LastSearchNumber = currentSearchNumber };
        opens.Add(pos, score);
    }

    /// <summary>Returns the cost to the goal without obstacles.</summary>
    private int GetHeuris(int x, int y)
    {
        var dx = Math.Abs(goalX - x);
        var dy = Math.Abs(goalY - y);
        return STRAIGHT_COST * Math.Max(dx, dy) + (DIAGONAL_COST - STRAIGHT_COST) * Math.Min(dx, dy);
    }

    private List<int> CreatePath()
    {
        var path = new List<int> { goalPos };
        for (var pos = goalPos; pos != startPos; path.Add(pos))
            pos = cells[pos].Parent;
        path.Reverse();
        return path;
    }
}
