namespace Tovari;

public partial class GridPathFinder
{
    public int GetPath(int pos) => GetPath(pos, null);

    public int GetPath(int pos, Units? units)
    {
        if (goals.Contains(pos))
            return pos;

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
            if (costMap[next] < 1 || walkCostMap[pos] == WalkCost.JUMPABLE && walkCostMap[next] > WalkCost.JUMPABLE)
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
