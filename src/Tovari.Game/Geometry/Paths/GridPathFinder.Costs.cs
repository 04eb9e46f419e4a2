namespace Tovari;

public partial class GridPathFinder
{
    /// <summary>Spreads what is queued over the grid. Costs only fall.</summary>
    public void CalculateCost()
    {
        version++;
        while (posCostList.TakeLowest(out var cost) is { } cells)
        {
            // The newest first: a cell queued before a full calculation counts only if its goals have reached it by then.
            for (var i = cells.size - 1; i >= 0; i--)
            {
                if (costMap[cells[i]] >= cost)
                    Spread(cells[i], cost);
            }
        }
    }

    private void CalculateAllCost()
    {
        if (parent == null)
            Array.Clear(costMap);
        else
            parent.costMap.CopyTo(costMap, 0);
        foreach (var goal in goals)
            EnqueueGoal(goal);
        CalculateCost();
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
        // Most neighbours have been reached as cheaply before: no step costs less than 1.
        if (costMap[pos] == 0 || costMap[pos] > cost + WalkCost.FREE)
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
}
