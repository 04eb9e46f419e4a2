namespace Tovari;

public partial class ReachableMap
{
    /// <summary>The cells that the present move frees (below 0) or blocks (above 0), whatever the field says.</summary>
    private Dictionary<int, int>? diffDict;

    /// <summary>
    /// Applies a move of elements before the field does. A position below 0 means that the element isn't on the field
    /// at that end of the move. If the move doesn't take place after all, build the map anew.
    /// </summary>
    public void UpdateMoveForBuildMode(MapElement[] mapElems, List<int> prevPosList, List<int> nextPosList)
    {
        if (mapElems.Length == 1 && prevPosList[0] == nextPosList[0])
            return;
        RenewUsedUpLabels();

        var changes = new Dictionary<int, int>();
        for (var k = 0; k < mapElems.Length; k++)
        {
            CountBody(changes, mapElems[k], prevPosList[k], -1);
            CountBody(changes, mapElems[k], nextPosList[k], 1);
        }
        if (changes.Count == 0)
            return;

        diffDict = changes;
        int[] blocked = [.. changes.Keys.Where(pos => changes[pos] > 0)];
        int[] freed = [.. changes.Keys.Where(pos => changes[pos] < 0)];
        foreach (var pos in changes.Keys)
            reachableMap[pos] = 0;
        JoinFreed(freed);
        SplitAround(blocked);
        diffDict = null;
    }

    private void CountBody(Dictionary<int, int> changes, MapElement element, int pos, int change)
    {
        if (pos < 0)
            return;
        var rooms = element.GetRooms();
        for (var a = 0; a < rooms.GetLength(0); a++)
        {
            for (var b = 0; b < rooms.GetLength(1); b++)
            {
                if (rooms[a, b])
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

    private void JoinFreed(int[] freed)
    {
        if (freed.Length == 0)
            return;
        var label = NO_LABEL;
        foreach (var pos in freed)
            label = FindSmallestLabelAround(pos, label);
        Join(freed, label);
    }

    /// <summary>Where blocked cells cut a region apart, the part met first keeps the label and the others get new ones.</summary>
    private void SplitAround(int[] blocked)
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
