namespace Tovari;

/// <summary>
/// Labels the connected regions of the walkable cells, so that asking for a way between two cells is one comparison.
/// Cells that touch at a corner are connected. It follows the field's changes by itself.
/// </summary>
public partial class ReachableMap
{
    private const short NO_LABEL = short.MaxValue;

    private readonly Field field;
    private readonly Map map;

    /// <summary>The label of each cell; 0 where nobody walks.</summary>
    private readonly short[] reachableMap;

    /// <summary>The next free label.</summary>
    private short reachableCount;

    /// <summary>Cells whose neighbours are still to be labelled.</summary>
    private readonly Stack<int> reachables = new();

    public ReachableMap(Field field)
    {
        this.field = field;
        map = field.Map;
        reachableMap = new short[map.Width * map.Height];
        field.MapElementDestroyObservers += OnMapElementDestroy;
        LabelAll();
    }

    public int this[int pos] => reachableMap[pos];

    public short[] RawData => reachableMap;

    public int ReachableCount => reachableCount;

    /// <summary>Stops following the field.</summary>
    public void Destroy() => field.MapElementDestroyObservers -= OnMapElementDestroy;

    public bool IsReachable(int pos1, int pos2) => reachableMap[pos1] == reachableMap[pos2];

    /// <summary>The number of cells of each label.</summary>
    public int[] GetCountList()
    {
        var counts = new int[reachableCount];
        foreach (var label in reachableMap)
            counts[label]++;
        return counts;
    }

    public Map CreateMapForDebug() => new(reachableMap, map.Width, map.Height);

    /// <summary>Joins the cells of an element that left the field, or of a wall that opened, to the regions around it.</summary>
    public void OnMapElementDestroy(MapElement mapElement)
    {
        if (RenewUsedUpLabels())
            return;

        var freed = mapElement.GetFootPrintPositions();
        var label = NO_LABEL;
        if (mapElement is Wall)
            label = FindSmallestLabelAround(mapElement.MapPosition, label);
        else
        {
            foreach (var pos in freed)
                label = FindSmallestLabelAround(pos, label);
        }
        Join(freed, label);
    }

    private void LabelAll()
    {
        Array.Clear(reachableMap);
        reachableCount = 1;
        for (var pos = 0; pos < reachableMap.Length; pos++)
        {
            if (!InitializeReachable(pos, reachableCount))
                continue;
            Calculate(reachableCount);
            reachableCount++;
        }
    }

    /// <summary>Labels are only ever added between two full runs. One change needs at most one a cell.</summary>
    private bool RenewUsedUpLabels()
    {
        if (reachableCount < NO_LABEL - reachableMap.Length)
            return false;
        LabelAll();
        return true;
    }

    private short FindSmallestLabelAround(int pos, short label)
    {
        foreach (var neighbour in map.GetNeighborPos(pos, 2))
        {
            if (reachableMap[neighbour] != 0 && reachableMap[neighbour] < label)
                label = reachableMap[neighbour];
        }
        return label;
    }

    private void Join(IEnumerable<int> freed, short label)
    {
        if (label == NO_LABEL)
            label = reachableCount++;
        foreach (var pos in freed)
            InitializeReachable(pos, label);
        Calculate(label);
    }

    /// <summary>Regions merge because the smaller label wins.</summary>
    private bool InitializeReachable(int pos, short label)
    {
        var current = reachableMap[pos];
        if (current != 0 && current <= label || !IsWalkable(pos))
            return false;
        reachables.Push(pos);
        reachableMap[pos] = label;
        return true;
    }

    private void Calculate(short label)
    {
        while (reachables.TryPop(out var pos))
        {
            foreach (var neighbour in map.GetNeighborPos(pos, 1))
                InitializeReachable(neighbour, label);
        }
    }

    private bool IsWalkable(int pos)
    {
        if (diffDict != null && diffDict.TryGetValue(pos, out var change))
            return change < 0;
        return field.IsWalkable(pos);
    }
}
