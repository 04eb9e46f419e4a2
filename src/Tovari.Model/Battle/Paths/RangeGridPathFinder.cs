namespace Tovari;

/// <summary>
/// Leads units to cells from which they can hit elements of one class, and returns the elements that can be hit from a cell. The field
/// reports new and removed elements. If such a change can raise path costs, all costs are calculated again, otherwise only the affected ones.
/// </summary>
public class RangeGridPathFinder : MapElementGridPathFinder
{
    private readonly Field field;
    private readonly FieldFootPrints footPrints;
    private readonly GridPathFinder gridPathFinder;

    /// <summary>The elements and the cells from which they can be hit, in the order in which they were added.</summary>
    private readonly List<TargetCells> targetEntries = [];

    /// <summary>All cells in <see cref="targetEntries"/>. Avoids searching that list for other cells.</summary>
    private readonly CellSet cellsWithTargets = [];

    private int version;

    public RangeGridPathFinder(Field field, int range, int minRange, Type target, bool jumpWalls)
    {
        this.field = field;
        Range = range;
        Target = target;
        WallJumping = jumpWalls;
        footPrints = new FieldFootPrints(field, range, target, minRange);
        gridPathFinder = new GridPathFinder(field.Map, GetGoalPoses(), GetWalkCostMapData());
    }

    /// <summary>Starts with the costs of the parent. All goals of the parent must also be goals of this finder.</summary>
    public RangeGridPathFinder(RangeGridPathFinder parent, int range, int minRange, Type target)
    {
        field = parent.field;
        Range = range;
        Target = target;
        footPrints = new FieldFootPrints(field, range, target, minRange);
        gridPathFinder = new GridPathFinder(parent.gridPathFinder, GetGoalPoses());
    }

    /// <param name="Cells">Null if the entry is only for <c>Cell</c>, where a wall was destroyed.</param>
    private readonly record struct TargetCells(MapElement Element, int[]? Cells, int Cell)
    {
        public bool Contains(int cell) => Cells == null ? Cell == cell : Cells.AsSpan().Contains(cell);
    }

    public int Range { get; }

    public Type Target { get; }

    public CardElement ChangeElement => CardElement.None;

    public bool WallJumping { get; }

    public int RefCount { get; set; } = 1;

    public FieldFootPrints FieldFootPrints => footPrints;

    public bool HasGoal => gridPathFinder.HasGoal;

    public int Version => version + gridPathFinder.Version;

    public bool HasGoalByPos(int pos) => HasGoal;

    public int GetCost(int pos) => gridPathFinder.GetCost(pos);

    public int GetPath(int pos) => gridPathFinder.GetPath(pos);

    public int GetPath(int pos, Units? units) => gridPathFinder.GetPath(pos, units);

    public int GetDestination(int pos, Units? units) => gridPathFinder.GetDestination(pos, units);

    /// <summary>
    /// Returns the elements that can be hit from a cell; null if there are none. Some may have been destroyed since the last update.
    /// </summary>
    public List<MapElement>? GetInRangeMapElements(int pos)
    {
        if (!cellsWithTargets.Contains(pos))
            return null;
        var elements = new List<MapElement>();
        foreach (var entry in targetEntries)
        {
            if (entry.Contains(pos))
                elements.Add(entry.Element);
        }
        return elements.Count == 0 ? null : elements;
    }

    /// <summary>If several elements are equally near, returns the one that was added last.</summary>
    public MapElement? GetNearestMapElementInRange(int pos)
    {
        if (!cellsWithTargets.Contains(pos))
            return null;

        var centre = field.Map.GetFixedPointPositionFromMapPosition(pos);
        var best = FixedPoint.MAX_VALUE;
        MapElement? nearest = null;
        foreach (var entry in targetEntries)
        {
            var element = entry.Element;
            if (!element.IsAlive || !entry.Contains(pos))
                continue;
            var distance = (centre - element.GetCenterPosition()).SqrMagnitude;
            if (distance <= best)
                (best, nearest) = (distance, element);
        }
        return nearest;
    }

    /// <summary>Adds a cell from which the element can now be hit, because a wall there was destroyed.</summary>
    public void TryAddInRangePosition(int newPos, MapElement elem)
    {
        targetEntries.Add(new(elem, null, newPos));
        cellsWithTargets.Add(newPos);
    }

    private void AddTarget(MapElement element, int[] cells)
    {
        targetEntries.Add(new(element, cells, 0));
        cellsWithTargets.AddRange(cells);
    }

    private CellSet GetGoalPoses()
    {
        var goals = new CellSet();
        foreach (var (element, cells) in footPrints.Dictionary)
        {
            goals.AddRange(cells);
            AddTarget(element, cells);
        }
        return goals;
    }

    private short[] GetWalkCostMapData() => (WallJumping ? field.JumpableWalkCostMap : field.WalkCostMap).GetData();

    public void AddMapElement(List<MapElement> mapElements)
    {
        var targetAdded = false;
        var costsMayRise = false;
        foreach (var element in mapElements)
        {
            if (!element.IsAlive)
                continue;
            if (!Target.IsInstanceOfType(element))
            {
                costsMayRise = true;
                continue;
            }

            footPrints.AddMapElement(element);
            gridPathFinder.AddGoalsAndEnqueueCalculation(element, WallJumping);
            AddTarget(element, footPrints.Dictionary[element]);
            targetAdded = true;
        }

        if (costsMayRise)
            RecalculateFully([]);
        else if (targetAdded)
            gridPathFinder.CalculateCost();
    }

    public void RemoveMapElement(ClearableList<MapElement> mapElements)
    {
        var costsMayRise = false;
        foreach (var element in mapElements)
        {
            costsMayRise |= element is Wall { IsAlive: true, IsDisabled: true };
            RemoveTarget(element);
            costsMayRise |= footPrints.Remove(element, TryAddInRangePosition);
        }

        if (costsMayRise)
        {
            gridPathFinder.Goals.Clear();
            RecalculateFully(gridPathFinder.Goals);
            return;
        }

        var freed = new List<int>();
        foreach (var element in mapElements)
            freed.AddRange(element.GetFootPrintPositions());
        if (gridPathFinder.EnqueueCalculate(freed))
            gridPathFinder.CalculateCost();
    }

    private void RemoveTarget(MapElement element)
    {
        if (!footPrints.Dictionary.ContainsKey(element))
            return;
        // If the element was added twice, only one of its two lists of cells is removed.
        var isRemoved = false;
        targetEntries.RemoveAll(entry =>
        {
            if (entry.Element != element || entry.Cells != null && isRemoved)
                return false;
            isRemoved |= entry.Cells != null;
            return true;
        });
    }

    private void RecalculateFully(CellSet goals)
    {
        foreach (var (element, cells) in footPrints.Dictionary)
        {
            // The dictionary can contain elements of other classes: a unit that attacks a wall, for example, adds the wall.
            if (element.IsAlive && Target.IsInstanceOfType(element))
                goals.AddRange(cells);
        }
        cellsWithTargets.Clear();
        foreach (var (_, cells, cell) in targetEntries)
            cellsWithTargets.AddRange(cells ?? [cell]);
        version += gridPathFinder.Version + 1;
        gridPathFinder.DoFullRecalc(field.Map, goals, GetWalkCostMapData());
    }
}
