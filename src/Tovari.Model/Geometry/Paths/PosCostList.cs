namespace Tovari;

/// <summary>
/// The open list of a search: cells by small integer costs, the cheapest first and the newest first within one cost.
/// A cell may be queued again at a lower cost; the searches skip the outdated entry when it comes out.
/// </summary>
internal class PosCostList(int usualCosts)
{
    private ClearableList<int>?[] costs = new ClearableList<int>?[usualCosts];
    private ClearableList<int> taken = new();

    /// <summary>No cell is queued at less.</summary>
    private int min;
    private int count;

    public void Add(int pos, int cost)
    {
        if (cost >= costs.Length)
            Array.Resize(ref costs, Math.Max(2 * costs.Length, cost + 1));
        (costs[cost] ??= new ClearableList<int>()).Add(pos);
        if (count++ == 0 || cost < min)
            min = cost;
    }

    public bool PopLowest(out int pos, out int cost)
    {
        if (count == 0)
        {
            pos = cost = 0;
            return false;
        }
        pos = FindLowest(out cost).PopLast();
        count--;
        return true;
    }

    /// <summary>Takes all cells of the lowest cost at once; null when there are none. The list is good until the next call.</summary>
    public ClearableList<int>? TakeLowest(out int cost)
    {
        cost = 0;
        if (count == 0)
            return null;
        var lowest = FindLowest(out cost);
        count -= lowest.size;
        taken.Clear();
        (costs[cost], taken) = (taken, lowest);
        return lowest;
    }

    public void Clear()
    {
        for (; count > 0; min++)
        {
            count -= costs[min]?.size ?? 0;
            costs[min]?.Clear();
        }
    }

    private ClearableList<int> FindLowest(out int cost)
    {
        while (costs[min] is not { size: > 0 })
            min++;
        cost = min;
        return costs[min]!;
    }
}
