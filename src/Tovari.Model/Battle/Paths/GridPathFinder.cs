namespace Tovari;

/// <summary>
/// A flow field: stores the cost of the path from every cell to the nearest goal, so that many units can share it. Diagonal steps cost as much as
/// straight ones. Costs are only calculated as far as they are needed, because the walk costs often change again before the others are needed.
/// </summary>
public class GridPathFinder : IGridPathFinder
{
    /// <summary>The queue of cells initially has room for costs below this value, and grows if necessary. Most paths cost less.</summary>
    private const int INITIAL_COST_LIMIT = 300;

    /// <summary>Path finder whose costs a full calculation starts with; null for none. All its goals must also be goals of this object.</summary>
    private GridPathFinder? parent;
    private Map map;
    private short[] walkCostMap;
    private short[] costMap;
    private CellSet goals;
    private int version;

    /// <summary>The copy of the walk-cost grid that the unfinished calculation uses.</summary>
    private short[] walkCostSnapshot;
    private bool isCalculationUnfinished;
    private readonly PosCostList posCostList = new(INITIAL_COST_LIMIT);

    /// <summary>Uses <paramref name="goalPoses"/> without copying it if it is a <see cref="CellSet"/>.</summary>
    public GridPathFinder(GridPathFinder? parent, Map map, IEnumerable<int> goalPoses, short[] walkCostMap)
    {
        this.parent = parent;
        this.map = map;
        this.walkCostMap = walkCostMap;
        goals = goalPoses as CellSet ?? [.. goalPoses];
        costMap = new short[map.Width * map.Height];
        walkCostSnapshot = new short[costMap.Length];
        CalculateAllCost();
    }

    public GridPathFinder(Map map, IEnumerable<int> goalPoses, short[] walkCostMap)
        : this(null, map, goalPoses, walkCostMap)
    {
    }

    public GridPathFinder(GridPathFinder parent, IEnumerable<int> goalPoses)
        : this(parent, parent.map, goalPoses, parent.walkCostMap)
    {
    }

    public bool HasGoal => goals.Count > 0;

    public int Version => version;

    /// <summary>Not a copy: call <see cref="DoFullRecalc"/> after changing the set.</summary>
    public CellSet Goals => goals;

    public short[] CostMap
    {
        get
        {
            ContinueCalculation();
            return costMap;
        }
    }

    public bool HasGoalByPos(int pos) => HasGoal;

    public int GetCost(int pos) => CostMap[pos];

    /// <summary>Calculates all costs again with new goals and grids, and without the parent.</summary>
    public void DoFullRecalc(Map map, CellSet goalPoses, short[] walkCostMap)
    {
        parent = null;
        this.map = map;
        this.walkCostMap = walkCostMap;
        goals = goalPoses;
        CalculateAllCost();
    }

    /// <summary>
    /// Makes all cells of an element goals. <paramref name="jumpWalls"/> must be true if the units of this finder jump over walls. Call
    /// <see cref="CalculateCost"/> afterwards.
    /// </summary>
    public void AddGoalsAndEnqueueCalculation(MapElement mapElement, bool jumpWalls = false)
    {
        ContinueCalculation();
        mapElement.FillRoomData(walkCostMap, jumpWalls);
        foreach (var pos in mapElement.GetPositions())
        {
            goals.Add(pos);
            EnqueueGoal(pos);
        }
    }

    /// <summary>Queues cells that have become walkable. Returns whether <see cref="CalculateCost"/> must be called.</summary>
    public bool EnqueueCalculate(IReadOnlyList<int> positions)
    {
        if (isCalculationUnfinished && !TryAddFreedCells(positions))
            ContinueCalculation();
        var enqueued = false;
        foreach (var pos in positions)
        {
            var next = GetPath(pos);
            if (next == -1)
                continue;
            AddPosSet(pos, costMap[next] + WalkCost.FREE);
            enqueued = true;
        }
        return enqueued;
    }

    /// <summary>Updates the costs for cells that have become walkable, and removes these cells from the goals.</summary>
    public void RemoveGrid(IReadOnlyList<int> positions)
    {
        var goalLost = false;
        foreach (var pos in positions)
            goalLost |= goals.Remove(pos);

        if (goalLost)
            CalculateAllCost();
        else if (HasGoal && EnqueueCalculate(positions))
            CalculateCost();
    }

    /// <summary>Spreads the queued costs over the current grid when costs are next requested. This can only lower costs.</summary>
    public void CalculateCost()
    {
        version++;
        PostponeCalculation();
    }

    private void CalculateAllCost()
    {
        version++;
        // The queued cells belong to the previous calculation, which won't be finished.
        if (isCalculationUnfinished)
            posCostList.Clear();
        if (parent == null)
            Array.Clear(costMap);
        else
            parent.CostMap.CopyTo(costMap, 0);
        foreach (var goal in goals)
            EnqueueGoal(goal);
        PostponeCalculation();
    }

    private void PostponeCalculation()
    {
        walkCostMap.CopyTo(walkCostSnapshot, 0);
        isCalculationUnfinished = true;
    }

    /// <summary>
    /// Adds the freed cells to the unfinished calculation. Returns false if the calculation must first be finished with the old grid, because one of
    /// the cells isn't free or is a goal, or because other cells have changed, too.
    /// </summary>
    private bool TryAddFreedCells(IReadOnlyList<int> freed)
    {
        Span<short> previousWalkCosts = stackalloc short[walkCostMap.Length];
        walkCostMap.CopyTo(previousWalkCosts);
        foreach (var pos in freed)
        {
            if (walkCostMap[pos] != WalkCost.FREE || goals.Contains(pos))
                return false;
            previousWalkCosts[pos] = walkCostSnapshot[pos];
        }
        if (!previousWalkCosts.SequenceEqual(walkCostSnapshot))
            return false;
        PostponeCalculation();
        return true;
    }

    private void ContinueCalculation() => ContinueCalculation(int.MaxValue);

    /// <summary>Continues the calculation for all costs below the limit.</summary>
    private void ContinueCalculation(int limit)
    {
        if (!isCalculationUnfinished)
            return;
        // Calculates with the copy of the grid, because the field may have changed since the calculation was requested.
        (walkCostMap, walkCostSnapshot) = (walkCostSnapshot, walkCostMap);
        SpreadQueued(limit);
        (walkCostMap, walkCostSnapshot) = (walkCostSnapshot, walkCostMap);
        isCalculationUnfinished = posCostList.LowestCost < int.MaxValue;
    }

    /// <summary>Continues the calculation until the cheapest steps from the cell are known.</summary>
    private void ContinueCalculationAround(int pos)
    {
        while (isCalculationUnfinished && posCostList.LowestCost is var reached && reached < GetLowestCostAround(pos))
            ContinueCalculation(reached + 1);
    }

    private int GetLowestCostAround(int pos)
    {
        var lowest = int.MaxValue;
        foreach (var next in map.GetNeighborPos(pos, 1))
        {
            if (CanStep(pos, next))
                lowest = Math.Min(lowest, costMap[next]);
        }
        return lowest;
    }

    /// <summary>
    /// Returns whether units can step to this neighbour and on to a goal. They can't step from a wall that they jump over onto one that must be
    /// broken.
    /// </summary>
    private bool CanStep(int from, int to) => costMap[to] > 0 && (walkCostMap[from] != WalkCost.JUMPABLE || walkCostMap[to] <= WalkCost.JUMPABLE);

    private void SpreadQueued(int limit)
    {
        while (posCostList.PopLowest(out var pos, out var cost, limit))
        {
            // Skips cells whose cost has fallen since they were queued, and cells whose cost was reset to 0 by a full calculation.
            if (costMap[pos] >= cost)
                Spread(pos, cost);
        }
    }

    private void EnqueueGoal(int pos)
    {
        if (walkCostMap[pos] != WalkCost.BLOCKED)
            AddPosSet(pos, walkCostMap[pos]);
    }

    /// <summary>
    /// Calculates the costs of the neighbours from the cost of a cell. Units walk in the opposite direction: from a neighbour to this cell.
    /// </summary>
    private void Spread(int pos, int cost)
    {
        var width = map.Width;
        var x = pos % width;
        if (pos >= width)
            SpreadToRow(pos - width, x, pos, cost);
        if (x > 0)
            Walk(pos - 1, pos, cost);
        if (x < width - 1)
            Walk(pos + 1, pos, cost);
        if (pos < costMap.Length - width)
            SpreadToRow(pos + width, x, pos, cost);
    }

    private void SpreadToRow(int middle, int x, int from, int cost)
    {
        if (x > 0)
            Walk(middle - 1, from, cost);
        Walk(middle, from, cost);
        if (x < map.Width - 1)
            Walk(middle + 1, from, cost);
    }

    private void Walk(int pos, int from, int cost)
    {
        // Skips neighbours whose cost is low enough already. For unreached cells with the cost 0, the difference is −1, the highest unsigned number.
        if ((uint)(costMap[pos] - WalkCost.FREE) > (uint)cost)
            EnqueueStep(pos, from, cost);
    }

    private void EnqueueStep(int pos, int from, int cost)
    {
        int step = walkCostMap[pos];
        if (step == WalkCost.BLOCKED)
            return;
        if (step == WalkCost.JUMPABLE)
        {
            // Units can't step from a wall that they jump over onto one that must be broken.
            if (walkCostMap[from] > WalkCost.JUMPABLE)
                return;
            step = WalkCost.FREE;
        }
        AddPosSet(pos, cost + step);
    }

    /// <summary>Stores the cost of a cell and queues the cell, unless a path with this cost or less is already known.</summary>
    private void AddPosSet(int pos, int cost)
    {
        // Ignores paths whose cost doesn't fit into a short.
        if (costMap[pos] != 0 && costMap[pos] <= cost || cost > short.MaxValue)
            return;
        costMap[pos] = (short)cost;
        posCostList.Add(pos, cost);
    }

    public void DumpGoals() => DumpGoals("goals.csv");

    /// <summary>Writes a table with 1 at every goal.</summary>
    public void DumpGoals(string fileName)
    {
        var grid = new Map(map.Width, map.Height);
        foreach (var goal in goals)
            grid.Put(goal, 1);
        grid.Dump(fileName);
    }

    public void DumpCosts(string fileName) => new Map(CostMap, map.Width, map.Height).Dump(fileName);

    public int GetPath(int pos) => GetPath(pos, null);

    public int GetPath(int pos, Units? units)
    {
        if (goals.Contains(pos))
            return pos;

        ContinueCalculationAround(pos);
        // At most four candidates can have equal keys: all straight or all diagonal steps.
        Span<int> candidates = stackalloc int[4];
        var count = 0;
        var best = int.MaxValue;
        var cell = map.GetXY(pos);
        foreach (var delta in Map.NeighborDeltas)
        {
            if (!map.IsOnMap(cell.t1 + delta.dx, cell.t2 + delta.dy))
                continue;
            var next = pos + map.GetPosFromXY(delta.dx, delta.dy);
            if (!CanStep(pos, next))
                continue;

            // Prefers low costs, then cells without units, then straight steps.
            var key = costMap[next] * 16 + (delta.isSkew ? 1 : 0);
            if (key <= best && units != null && units.GetByPosition(next).Count > 0)
                key += 2;
            if (key > best)
                continue;
            if (key < best)
            {
                best = key;
                count = 0;
            }
            candidates[count++] = next;
        }
        return count > 1 ? PickCell(pos, candidates[..count]) : count == 1 ? candidates[0] : -1;
    }

    public int GetDestination(int pos, Units? units)
    {
        // Limited, because the path can be a circle if the grid has changed since the last calculation.
        for (var steps = 0; steps <= costMap.Length; steps++)
        {
            pos = GetPath(pos, units);
            if (pos == -1 || goals.Contains(pos))
                return pos;
        }
        return -1;
    }

    /// <summary>Selects a cell pseudo-randomly, with the same result on every device. Doesn't use the random generator of the battle.</summary>
    private static int PickCell(int pos, ReadOnlySpan<int> candidates)
    {
        var sum = 0;
        foreach (var candidate in candidates)
            sum += candidate;
        // The number can be negative, but only on grids larger than the field.
        return candidates[MathUtils.Abs(RandomUtils.GetPseudoRandomInt(pos, sum, 0, candidates.Length))];
    }
}

/// <summary>
/// The key of a shared path finder. Path finders are updated in the order of their keys, which depends on the names of the target classes.
/// So renaming such a class can change the result of a battle.
/// </summary>
public readonly record struct GridPathFinderStatus(int Range, int MinRange, Type FavoriteType, bool Jumpability)
    : IComparable<GridPathFinderStatus>
{
    public static GridPathFinderStatus Create(int range, int minRange, Type favoriteType, bool jumpability) =>
        new(range, minRange, favoriteType, jumpability);

    public int CompareTo(GridPathFinderStatus b)
    {
        if (Range != b.Range)
            return Range.CompareTo(b.Range);
        if (MinRange != b.MinRange)
            return MinRange.CompareTo(b.MinRange);
        if (Jumpability != b.Jumpability)
            return Jumpability ? 1 : -1;
        return MathUtils.Sign(string.CompareOrdinal(FavoriteType.Name, b.FavoriteType.Name));
    }

    public override int GetHashCode() => Range ^ FavoriteType.GetHashCode() ^ (Jumpability ? int.MaxValue : 0);

    public override string ToString() =>
        $"GridPathFinderStatus : Range {Range}, FavoriteType {FavoriteType.Name}, Jumpability {Jumpability}";
}

public class GridPathFinderStatusComparer : IComparer<GridPathFinderStatus>
{
    public static readonly GridPathFinderStatusComparer Instance = new();

    public int Compare(GridPathFinderStatus x, GridPathFinderStatus y) => x.CompareTo(y);
}
