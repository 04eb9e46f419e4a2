namespace Tovari;

/// <summary>
/// A flow field: the cost from every cell to the nearest goal, computed once for all units. A step costs the walk cost
/// of the cell entered, straight or diagonal. Shares the walk-cost grid with its owner.
/// </summary>
public partial class GridPathFinder : IGridPathFinder
{
    /// <summary>Most ways are shorter than this; longer ones make the open list grow.</summary>
    private const int USUAL_COSTS = 300;

    /// <summary>Its costs are copied before a full calculation. Its goals must all be goals of this finder too.</summary>
    private GridPathFinder? parent;
    private Map map;
    private short[] walkCostMap;
    private short[] costMap;
    private SortedSet<int> goals;
    private int version;
    private readonly PosCostList posCostList = new(USUAL_COSTS);

    /// <summary>Adopts <paramref name="goalPoses"/> when it is an ordered set already.</summary>
    public GridPathFinder(GridPathFinder? parent, Map map, IEnumerable<int> goalPoses, short[] walkCostMap)
    {
        this.parent = parent;
        this.map = map;
        this.walkCostMap = walkCostMap;
        goals = goalPoses as SortedSet<int> ?? new SortedSet<int>(goalPoses, IntComparer.Instance);
        costMap = new short[map.Width * map.Height];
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
    public SortedSet<int> Goals => goals;

    public short[] CostMap => costMap;

    public bool HasGoalByPos(int pos) => HasGoal;

    public int GetCost(int pos) => costMap[pos];

    /// <summary>Starts over with new goals and grids, and without the parent.</summary>
    public void DoFullRecalc(Map map, SortedSet<int> goalPoses, short[] walkCostMap)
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
    public bool EnqueueCalculate(IEnumerable<int> positions)
    {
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
    public void RemoveGrid(IEnumerable<int> positions)
    {
        var goalLost = false;
        foreach (var pos in positions)
            goalLost |= goals.Remove(pos);

        if (goalLost)
            CalculateAllCost();
        else if (HasGoal && EnqueueCalculate(positions))
            CalculateCost();
    }
}
