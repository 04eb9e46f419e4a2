namespace Tovari;

/// <summary>
/// Stores the cells from which map elements can be hit with a certain range. Starts with the existing elements of one class; others can be added.
/// </summary>
public class FieldFootPrints : IFootPrints, IRemoveMapElementHandler
{
    /// <summary>The cells of an element's body are at most this far from its centre.</summary>
    private const int MAX_BODY_RADIUS = 6;

    private readonly Field field;
    private readonly RangeMatrix rangeMatrix;
    private readonly Dictionary<MapElement, int[]> footPrints = [];
    private readonly CellSet attackCellBuffer = [];

    public FieldFootPrints(Field field, int range, Type mapElementType, int minRange)
    {
        this.field = field;
        Range = range;
        Target = mapElementType;
        rangeMatrix = RangeMatrix.Get(minRange, range);
        foreach (var element in field.GetAlivedMapElementsByType(mapElementType))
            footPrints[element] = FindAttackCells(element);
    }

    public int Range { get; }

    public Type Target { get; }

    public Dictionary<MapElement, int[]> Dictionary => footPrints;

    public bool IsReachable(int startPos, MapElement goal)
    {
        if (!footPrints.TryGetValue(goal, out var cells))
            return false;
        foreach (var cell in cells)
        {
            if (field.ReachableMap.IsReachable(startPos, cell))
                return true;
        }
        return false;
    }

    public void AddMapElement(MapElement mapElement)
    {
        if (mapElement.IsAlive && !footPrints.ContainsKey(mapElement))
            footPrints[mapElement] = FindAttackCells(mapElement);
    }

    public void AddMapElement(List<MapElement> mapElements) => mapElements.ForEach(AddMapElement);

    public void RemoveMapElement(ClearableList<MapElement> mapElements)
    {
        foreach (var element in mapElements)
            footPrints.Remove(element);
    }

    /// <summary>
    /// Removes an element and returns whether it was stored. If the element is a destroyed wall, units can now stand on its cells: the action is
    /// called for each of these cells and each target that can be hit from there.
    /// </summary>
    public bool Remove(MapElement mapElement, Action<int, MapElement> addedFootprintAction)
    {
        if (mapElement is Wall { IsAlive: false })
            AddCellsOfDestroyedWall(mapElement, addedFootprintAction);
        return footPrints.Remove(mapElement);
    }

    private void AddCellsOfDestroyedWall(MapElement wall, Action<int, MapElement> addedFootprintAction)
    {
        var wallCell = field.Map.GetPosFromFixedPointPosition(wall.GetCenterPosition());
        var reach = Range + MAX_BODY_RADIUS;
        var freed = wall.GetFootPrintPositions();
        foreach (var goal in field.GetAlivedMapElementsByType(Target))
        {
            var goalCell = field.Map.GetPosFromFixedPointPosition(goal.GetCenterPosition());
            if (field.Map.GetSqrDistance(wallCell, goalCell) > reach * reach || !footPrints.TryGetValue(goal, out var cells))
                continue;

            var body = goal.GetFootPrintPositions();
            int[] gained = [.. freed.Where(cell => body.Exists(bodyCell => IsInRange(cell, bodyCell)))];
            footPrints[goal] = [.. cells, .. gained];
            foreach (var cell in gained)
                addedFootprintAction(cell, goal);
        }
    }

    private bool IsInRange(int cell, int bodyCell)
    {
        var a = field.Map.GetXY(cell);
        var b = field.Map.GetXY(bodyCell);
        return rangeMatrix.GetInRangeXYsSet().Contains(new VectorInt2(a.t1 - b.t1, a.t2 - b.t2));
    }

    /// <summary>Returns the cells from which the element can be hit, in ascending order.</summary>
    private int[] FindAttackCells(MapElement element)
    {
        var map = field.Map;
        foreach (var bodyCell in element.GetFootPrintPositions())
        {
            var centre = map.GetXY(bodyCell);
            foreach (var offset in rangeMatrix.GetInRangeXYsArray())
            {
                if (map.IsOnMap(centre.t1 + offset.x, centre.t2 + offset.y))
                    attackCellBuffer.Add(bodyCell + map.GetPosFromVectorInt2(offset));
            }
        }

        foreach (var pos in attackCellBuffer)
        {
            if (field.IsWall(pos))
                attackCellBuffer.Remove(pos);
        }
        var cells = new int[attackCellBuffer.Count];
        var count = 0;
        foreach (var pos in attackCellBuffer)
            cells[count++] = pos;
        attackCellBuffer.Clear();
        return cells;
    }
}
