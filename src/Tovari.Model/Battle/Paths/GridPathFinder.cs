namespace Tovari;

/// <summary>
/// A flow field: the cost from every cell to the nearest goal, computed once for all units. A step costs the walk cost
/// of the cell entered, straight or diagonal. Shares the walk-cost grid with its owner. A calculation only goes
/// as far as somebody asks: most units are near a goal, and the next one is due before they have left.
/// </summary>
public class GridPathFinder : IGridPathFinder
{
    /// <summary>Most ways are shorter than this; longer ones make the open list grow.</summary>
    private const int USUAL_COSTS = 300;

    /// <summary>Its costs are copied before a full calculation. Its goals must all be goals of this finder too.</summary>
    private GridPathFinder? parent;
    private Map map;
    private short[] walkCostMap;
    private short[] costMap;
    private CellSet goals;
    private int version;

    /// <summary>What the walk-cost grid held when the calculation began that isn't finished yet.</summary>
    private short[] awaitedGrid;
    private bool isAwaited;
    private readonly PosCostList posCostList = new(USUAL_COSTS);

    /// <summary>Adopts <paramref name="goalPoses"/> when it is a set already.</summary>
    public GridPathFinder(GridPathFinder? parent, Map map, IEnumerable<int> goalPoses, short[] walkCostMap)
    {
        this.parent = parent;
        this.map = map;
        this.walkCostMap = walkCostMap;
        goals = goalPoses as CellSet ?? [.. goalPoses];
        costMap = new short[map.Width * map.Height];
        awaitedGrid = new short[costMap.Length];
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

    /// <summary>May be changed before <see cref="DoFullRecalc"/>.</summary>
    public CellSet Goals => goals;

    public short[] CostMap
    {
        get
        {
            CatchUp();
            return costMap;
        }
    }

    public bool HasGoalByPos(int pos) => HasGoal;

    public int GetCost(int pos) => CostMap[pos];

    /// <summary>Starts over with new goals and grids, and without the parent.</summary>
    public void DoFullRecalc(Map map, CellSet goalPoses, short[] walkCostMap)
    {
        parent = null;
        this.map = map;
        this.walkCostMap = walkCostMap;
        goals = goalPoses;
        CalculateAllCost();
    }

    /// <summary>
    /// Makes all cells of an element goals. <paramref name="jumpWalls"/> tells whether this finder's grid is that of
    /// the wall jumpers. Call <see cref="CalculateCost"/> afterwards.
    /// </summary>
    public void AddGoalsAndEnqueueCalculation(MapElement mapElement, bool jumpWalls = false)
    {
        CatchUp();
        mapElement.FillRoomData(walkCostMap, jumpWalls);
        foreach (var pos in mapElement.GetPositions())
        {
            goals.Add(pos);
            EnqueueGoal(pos);
        }
    }

    /// <summary>
    /// Takes in cells that became walkable. True when <see cref="CalculateCost"/> must follow.
    /// </summary>
    public bool EnqueueCalculate(IReadOnlyList<int> positions)
    {
        if (isAwaited && !TryTakeIn(positions))
            CatchUp();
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

    /// <summary>Takes in freed cells at once. Those that were goals are none any more.</summary>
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

    /// <summary>Has what is queued spread over the grid as it is now. Costs only fall.</summary>
    public void CalculateCost()
    {
        version++;
        Await();
    }

    private void CalculateAllCost()
    {
        version++;
        // The calculation that is left unfinished would have taken them.
        if (isAwaited)
            posCostList.Clear();
        if (parent == null)
            Array.Clear(costMap);
        else
            parent.CostMap.CopyTo(costMap, 0);
        foreach (var goal in goals)
            EnqueueGoal(goal);
        Await();
    }

    private void Await()
    {
        walkCostMap.CopyTo(awaitedGrid, 0);
        isAwaited = true;
    }

    /// <summary>
    /// Lets the unfinished calculation go on over the freed cells. False if it has to end first: where the grid has changed elsewhere, too,
    /// or a goal was freed, which keeps its former cost, the costs would be others.
    /// </summary>
    private bool TryTakeIn(IReadOnlyList<int> freed)
    {
        Span<short> before = stackalloc short[walkCostMap.Length];
        walkCostMap.CopyTo(before);
        foreach (var pos in freed)
        {
            if (walkCostMap[pos] != WalkCost.FREE || goals.Contains(pos))
                return false;
            before[pos] = awaitedGrid[pos];
        }
        if (!before.SequenceEqual(awaitedGrid))
            return false;
        Await();
        return true;
    }

    private void CatchUp() => CatchUp(int.MaxValue);

    /// <summary>Spreads what is cheaper than the limit.</summary>
    private void CatchUp(int limit)
    {
        if (!isAwaited)
            return;
        (walkCostMap, awaitedGrid) = (awaitedGrid, walkCostMap);
        SpreadQueued(limit);
        (walkCostMap, awaitedGrid) = (awaitedGrid, walkCostMap);
        isAwaited = posCostList.LowestCost < int.MaxValue;
    }

    /// <summary>Until nothing that is still to come could be a cheaper step from the cell, or an equal one.</summary>
    private void CatchUpAround(int pos)
    {
        while (isAwaited && posCostList.LowestCost is var reached && reached < GetLowestCostAround(pos))
            CatchUp(reached + 1);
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

    private bool CanStep(int from, int to) => costMap[to] > 0 && (walkCostMap[from] != WalkCost.JUMPABLE || walkCostMap[to] <= WalkCost.JUMPABLE);

    private void SpreadQueued(int limit)
    {
        while (posCostList.PopLowest(out var pos, out var cost, limit))
        {
            // A cell queued before a full calculation counts only if its goals have reached it by then.
            if (costMap[pos] >= cost)
                Spread(pos, cost);
        }
    }

    private void EnqueueGoal(int pos)
    {
        if (walkCostMap[pos] != WalkCost.BLOCKED)
            AddPosSet(pos, walkCostMap[pos]);
    }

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
        // Most neighbours have been reached as cheaply before: no step costs less than 1. Unsigned, those that nobody has reached cost most.
        if ((uint)(costMap[pos] - WalkCost.FREE) > (uint)cost)
            Enter(pos, from, cost);
    }

    private void Enter(int pos, int from, int cost)
    {
        int step = walkCostMap[pos];
        if (step == WalkCost.BLOCKED)
            return;
        if (step == WalkCost.JUMPABLE)
        {
            if (walkCostMap[from] > WalkCost.JUMPABLE)
                return;
            step = WalkCost.FREE;
        }
        AddPosSet(pos, cost + step);
    }

    private void AddPosSet(int pos, int cost)
    {
        // A way too long for the table counts as none.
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

        CatchUpAround(pos);
        // Equal keys are all straight or all diagonal steps: four at most.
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

            // The cost decides, then a free cell, then a straight step.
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
        return count > 1 ? PickOne(pos, candidates[..count]) : count == 1 ? candidates[0] : -1;
    }

    public int GetDestination(int pos, Units? units)
    {
        // Grids that change between two calculations can lead round in a circle.
        for (var steps = 0; steps <= costMap.Length; steps++)
        {
            pos = GetPath(pos, units);
            if (pos == -1 || goals.Contains(pos))
                return pos;
        }
        return -1;
    }

    /// <summary>Looks random, but is the same on every device, and draws nothing from the battle's generator.</summary>
    private static int PickOne(int pos, ReadOnlySpan<int> candidates)
    {
        var sum = 0;
        foreach (var candidate in candidates)
            sum += candidate;
        // The hash is negative only on grids far larger than the field.
        return candidates[MathUtils.Abs(RandomUtils.GetPseudoRandomInt(pos, sum, 0, candidates.Length))];
    }
}

/// <summary>
/// The key of a shared path finder. Its order is the order in which finders hear of changes, so the names of the
/// target classes are part of a battle's result.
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
