namespace Tovari;

/// <summary>
/// Leads units to the cells from which they can hit an element of one class, and tells which elements those are. The
/// field reports what appears and disappears; costs that can only fall are mended, others computed anew.
/// </summary>
public class RangeGridPathFinder : MapElementGridPathFinder
{
    private readonly Field field;
    private readonly FieldFootPrints footPrints;
    private readonly GridPathFinder gridPathFinder;

    /// <summary>For every goal cell the elements that can be hit from it, in the order they were added.</summary>
    private readonly Dictionary<int, List<MapElement>> inRangeMapElements = [];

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

    /// <summary>Starts from the costs of a parent whose goals are all goals of this finder too.</summary>
    public RangeGridPathFinder(RangeGridPathFinder parent, int range, int minRange, Type target)
    {
        field = parent.field;
        Range = range;
        Target = target;
        footPrints = new FieldFootPrints(field, range, target, minRange);
        gridPathFinder = new GridPathFinder(parent.gridPathFinder, GetGoalPoses());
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

    /// <summary>The elements that can be hit from a cell, or null.</summary>
    public List<MapElement>? GetInRangeMapElements(int pos) => inRangeMapElements.GetValueOrDefault(pos);

    /// <summary>Of equally near elements the one added last.</summary>
    public MapElement? GetNearestMapElementInRange(int pos)
    {
        if (!inRangeMapElements.TryGetValue(pos, out var elements))
            return null;

        var centre = field.Map.GetFixedPointPositionFromMapPosition(pos);
        var best = FixedPoint.MAX_VALUE;
        MapElement? nearest = null;
        foreach (var element in elements)
        {
            if (!element.IsAlive)
                continue;
            var distance = (centre - element.GetCenterPosition()).SqrMagnitude;
            if (distance <= best)
                (best, nearest) = (distance, element);
        }
        return nearest;
    }

    public void TryAddInRangePosition(int newPos, MapElement elem)
    {
        if (!inRangeMapElements.TryGetValue(newPos, out var elements))
            inRangeMapElements[newPos] = elements = [];
        elements.Add(elem);
    }

    private CellSet GetGoalPoses()
    {
        var goals = new CellSet();
        foreach (var (element, cells) in footPrints.Dictionary)
        {
            foreach (var cell in cells)
            {
                goals.Add(cell);
                TryAddInRangePosition(cell, element);
            }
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
            foreach (var cell in footPrints.Dictionary[element])
                TryAddInRangePosition(cell, element);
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
            ForgetInRange(element);
            costsMayRise |= footPrints.Remove(element, TryAddInRangePosition);
        }

        if (costsMayRise)
        {
            gridPathFinder.Goals.Clear();
            RecalculateFully(gridPathFinder.Goals);
            return;
        }

        var enqueued = false;
        foreach (var element in mapElements)
            enqueued |= gridPathFinder.EnqueueCalculate(element.GetFootPrintPositions());
        if (enqueued)
            gridPathFinder.CalculateCost();
    }

    private void ForgetInRange(MapElement element)
    {
        if (!footPrints.Dictionary.TryGetValue(element, out var cells))
            return;
        foreach (var cell in cells)
        {
            if (!inRangeMapElements.TryGetValue(cell, out var elements))
                continue;
            elements.Remove(element);
            if (elements.Count == 0)
                inRangeMapElements.Remove(cell);
        }
    }

    private void RecalculateFully(CellSet goals)
    {
        foreach (var (element, cells) in footPrints.Dictionary)
        {
            // Who is sent against something else, such as a wall, notes down its cells there as well.
            if (element.IsAlive && Target.IsInstanceOfType(element))
                goals.AddRange(cells);
        }
        // Lets those who compare versions tell a new field from a mended one.
        version += gridPathFinder.Version + 1;
        gridPathFinder.DoFullRecalc(field.Map, goals, GetWalkCostMapData());
    }
}
