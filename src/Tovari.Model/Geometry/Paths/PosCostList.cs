namespace Tovari;

/// <summary>
/// The open list of a search: cells by small integer costs, the cheapest first and the newest first within one cost.
/// A cell may be queued again at a lower cost; the searches skip the outdated entry when it comes out.
/// </summary>
internal class PosCostList(int usualCosts)
{
    private const int NONE = -1;
    private const int USUAL_ENTRIES = 256;

    /// <summary>The place of the newest entry of each cost.</summary>
    private int[] newest = CreateCosts(usualCosts);

    /// <summary>Each leads to the next older one of its cost; a free place leads to another one.</summary>
    private (int Pos, int Next)[] entries = new (int Pos, int Next)[USUAL_ENTRIES];
    private int free = NONE;

    /// <summary>The places that have been in use.</summary>
    private int used;

    /// <summary>No cell is queued at less.</summary>
    private int min;
    private int count;

    /// <summary>The largest number when the list is empty.</summary>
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

    /// <summary>False when nothing is queued at less than the limit.</summary>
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
