namespace Tovari;

/// <summary>
/// A priority queue for path finders: returns the cell with the lowest cost or, if several have that cost, the one that was added last. Costs must be
/// small integers. A cell can be added again with a lower cost; the caller has to ignore the outdated entry.
/// </summary>
internal class PosCostList(int usualCosts)
{
    private const int NONE = -1;
    private const int USUAL_ENTRIES = 256;

    /// <summary>Index of the newest entry for each cost.</summary>
    private int[] newest = CreateCosts(usualCosts);

    /// <summary>Linked lists: Next is the index of the next older entry with the same cost or, in a free entry, of another free one.</summary>
    private (int Pos, int Next)[] entries = new (int Pos, int Next)[USUAL_ENTRIES];
    private int free = NONE;

    /// <summary>Number of entries that were used since the last <see cref="Clear"/>, including free ones.</summary>
    private int used;

    /// <summary>A lower limit for the costs in the queue.</summary>
    private int min;
    private int count;

    /// <summary><see cref="int.MaxValue"/> if the queue is empty.</summary>
    public int LowestCost
    {
        get
        {
            if (count == 0)
                return int.MaxValue;
            while (newest[min] == NONE)
                min++;
            return min;
        }
    }

    public void Add(int pos, int cost)
    {
        if (cost >= newest.Length)
            AllocateMoreCosts(cost);
        var place = TakePlace();
        entries[place] = (pos, newest[cost]);
        newest[cost] = place;
        if (count++ == 0 || cost < min)
            min = cost;
    }

    /// <summary>Removes the cell with the lowest cost. Returns false if no cost is below the limit.</summary>
    public bool PopLowest(out int pos, out int cost, int limit = int.MaxValue)
    {
        cost = LowestCost;
        if (cost >= limit)
        {
            pos = cost = 0;
            return false;
        }
        var place = newest[cost];
        ref var entry = ref entries[place];
        (pos, newest[cost]) = entry;
        entry.Next = free;
        free = place;
        count--;
        return true;
    }

    public void Clear()
    {
        if (count > 0)
            Array.Fill(newest, NONE);
        (count, used, free) = (0, 0, NONE);
    }

    private static int[] CreateCosts(int count)
    {
        var costs = new int[count];
        Array.Fill(costs, NONE);
        return costs;
    }

    private int TakePlace()
    {
        if (free == NONE)
        {
            if (used == entries.Length)
                Array.Resize(ref entries, 2 * used);
            return used++;
        }
        var place = free;
        free = entries[place].Next;
        return place;
    }

    private void AllocateMoreCosts(int cost)
    {
        var more = CreateCosts(Math.Max(2 * newest.Length, cost + 1));
        newest.CopyTo(more, 0);
        newest = more;
    }
}
