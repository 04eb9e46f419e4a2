namespace Tovari;

/// <summary>
/// Labels the connected regions of walkable cells. Walkable cells with the same label are connected by a path of straight and diagonal steps.
/// Updates itself when elements are destroyed. Call <see cref="UpdateMoveForBuildMode"/> for new or moved elements.
/// </summary>
public class ReachableMap
{
    private const short NO_LABEL = short.MaxValue;

    private readonly Field field;
    private readonly Map map;

    /// <summary>The label of each cell; 0 for cells that aren't walkable.</summary>
    private readonly short[] reachableMap;

    /// <summary>The next free label.</summary>
    private short reachableCount;

    /// <summary>Cells whose neighbours are still to be visited.</summary>
    private readonly Stack<int> reachables = new();

    /// <summary>
    /// Whether moved elements free a cell (below 0) or block it (above 0). These values override the field. Only set during
    /// <see cref="UpdateMoveForBuildMode"/>.
    /// </summary>
    private Dictionary<int, int>? diffDict;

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

    public void Destroy() => field.MapElementDestroyObservers -= OnMapElementDestroy;

    /// <summary>Returns whether both cells are in the same region. Also true for two cells that aren't walkable.</summary>
    public bool IsReachable(int pos1, int pos2) => reachableMap[pos1] == reachableMap[pos2];

    /// <summary>Returns the number of cells of each label.</summary>
    public int[] GetCountList()
    {
        var counts = new int[reachableCount];
        foreach (var label in reachableMap)
            counts[label]++;
        return counts;
    }

    public Map CreateMapForDebug() => new(reachableMap, map.Width, map.Height);

    /// <summary>Joins the cells of a removed element, or of a wall that a spell has opened to units, with the regions around them.</summary>
    public void OnMapElementDestroy(MapElement mapElement)
    {
        if (RenewUsedUpLabels())
            return;

        // At home, the footprint changes when a construction begins, and may then lack cells that the element has blocked before.
        var freed = field.IsBuildMode ? mapElement.GetPositions() : mapElement.GetFootPrintPositions();
        var label = NO_LABEL;
        if (mapElement is Wall)
            label = FindSmallestLabelAround(mapElement.MapPosition, label);
        else
        {
            foreach (var pos in freed)
                label = FindSmallestLabelAround(pos, label);
        }
        LabelFreedCells(freed, label);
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

    /// <summary>
    /// Labels all cells again, and returns true, if the next update could run out of labels. An update adds at most one label per cell.
    /// </summary>
    private bool RenewUsedUpLabels()
    {
        if (reachableCount < NO_LABEL - reachableMap.Length)
            return false;
        LabelAll();
        return true;
    }

    /// <summary>Returns the smallest label of the walkable cells that are 2 cells away, or <paramref name="label"/> if it is smaller.</summary>
    private short FindSmallestLabelAround(int pos, short label)
    {
        foreach (var neighbour in map.GetNeighborPos(pos, 2))
        {
            if (reachableMap[neighbour] != 0 && reachableMap[neighbour] < label)
                label = reachableMap[neighbour];
        }
        return label;
    }

    private void LabelFreedCells(IEnumerable<int> freed, short label)
    {
        if (label == NO_LABEL)
            label = reachableCount++;
        foreach (var pos in freed)
            InitializeReachable(pos, label);
        Calculate(label);
    }

    /// <summary>
    /// Labels a walkable cell, unless it already has this label or a smaller one. So regions that are joined get the smallest of their labels.
    /// </summary>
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

    /// <summary>
    /// Applies a move of elements, even if the field hasn't carried it out yet. A position below 0 means that the element isn't on the field before
    /// or after the move.
    /// </summary>
    public void UpdateMoveForBuildMode(MapElement[] mapElems, List<int> prevPosList, List<int> nextPosList)
    {
        if (mapElems.Length == 1 && prevPosList[0] == nextPosList[0])
            return;
        RenewUsedUpLabels();

        var changes = new Dictionary<int, int>();
        for (var k = 0; k < mapElems.Length; k++)
        {
            AddCellChanges(changes, mapElems[k], prevPosList[k], -1);
            AddCellChanges(changes, mapElems[k], nextPosList[k], 1);
        }
        if (changes.Count == 0)
            return;

        diffDict = changes;
        int[] blocked = [.. changes.Keys.Where(pos => changes[pos] > 0)];
        int[] freed = [.. changes.Keys.Where(pos => changes[pos] < 0)];
        foreach (var pos in changes.Keys)
            reachableMap[pos] = 0;
        JoinRegionsAround(freed);
        SplitRegionsAround(blocked);
        diffDict = null;
    }

    /// <param name="change">Added for each cell that the element's body covers at the position: −1 if the element leaves, 1 if it arrives.</param>
    private void AddCellChanges(Dictionary<int, int> changes, MapElement element, int pos, int change)
    {
        if (pos < 0)
            return;
        var isFloor = element.GetRooms();
        for (var a = 0; a < isFloor.GetLength(0); a++)
        {
            for (var b = 0; b < isFloor.GetLength(1); b++)
            {
                if (isFloor[a, b])
                    continue;
                var cell = pos + map.GetPosFromXY(b, a);
                var count = changes.GetValueOrDefault(cell) + change;
                if (count == 0)
                    changes.Remove(cell);
                else
                    changes[cell] = count;
            }
        }
    }

    private void JoinRegionsAround(int[] freed)
    {
        if (freed.Length == 0)
            return;
        var label = NO_LABEL;
        foreach (var pos in freed)
            label = FindSmallestLabelAround(pos, label);
        LabelFreedCells(freed, label);
    }

    /// <summary>Gives new labels to the parts of a region that was divided by blocked cells. The first part keeps the label.</summary>
    private void SplitRegionsAround(int[] blocked)
    {
        var borders = new Dictionary<short, List<int>>();
        foreach (var pos in blocked)
        {
            foreach (var neighbour in map.GetNeighborPos(pos, 2))
            {
                var label = reachableMap[neighbour];
                if (label == 0)
                    continue;
                if (!borders.TryGetValue(label, out var border))
                    borders[label] = border = [];
                border.Add(neighbour);
            }
        }

        foreach (var border in borders.Values.Where(border => border.Count > 1))
        {
            var seen = GetRegion(border[0]);
            foreach (var pos in border)
            {
                if (seen.Contains(pos))
                    continue;
                var part = GetRegion(pos);
                foreach (var cell in part)
                    reachableMap[cell] = reachableCount;
                reachableCount++;
                seen.UnionWith(part);
            }
        }
    }

    private HashSet<int> GetRegion(int start)
    {
        var region = new HashSet<int> { start };
        reachables.Push(start);
        while (reachables.TryPop(out var pos))
        {
            foreach (var neighbour in map.GetNeighborPos(pos, 1))
            {
                if (reachableMap[neighbour] != 0 && region.Add(neighbour))
                    reachables.Push(neighbour);
            }
        }
        return region;
    }
}
