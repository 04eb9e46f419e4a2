namespace Tovari;

/// <summary>
/// A priority queue for path finders: returns the cell with the lowest cost or, if several have that cost, the one that was added last. Costs must be
/// small integers. A cell can be added again with a lower cost; the caller has to ignore the outdated entry.
/// </summary>
internal class PosCostList(int initialCostCount)
{
    private const int NONE = -1;
    private const int INITIAL_ENTRIES = 256;

    /// <summary>Index of the newest entry for each cost.</summary>
    private int[] newestEntryIndices = CreateEmptyIndices(initialCostCount);

    /// <summary>Linked lists: Next is the index of the next older entry with the same cost or, in a free entry, of another free one.</summary>
    private (int Pos, int Next)[] entries = new (int Pos, int Next)[INITIAL_ENTRIES];
    private int firstFreeEntry = NONE;

    /// <summary>Number of entries that were used since the last <see cref="Clear"/>, including those that are free again.</summary>
    private int usedEntryCount;

    /// <summary>No cost in the queue is lower than this.</summary>
    private int min;
    private int count;

    /// <summary><see cref="int.MaxValue"/> if the queue is empty.</summary>
    public int LowestCost
    {
        get
        {
            if (count == 0)
                return int.MaxValue;
            while (newestEntryIndices[min] == NONE)
                min++;
            return min;
        }
    }

    public void Add(int pos, int cost)
    {
        if (cost >= newestEntryIndices.Length)
            GrowNewestEntryIndices(cost);
        var index = AllocateEntry();
        entries[index] = (pos, newestEntryIndices[cost]);
        newestEntryIndices[cost] = index;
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
        var index = newestEntryIndices[cost];
        ref var entry = ref entries[index];
        (pos, newestEntryIndices[cost]) = entry;
        entry.Next = firstFreeEntry;
        firstFreeEntry = index;
        count--;
        return true;
    }

    public void Clear()
    {
        if (count > 0)
            Array.Fill(newestEntryIndices, NONE);
        (count, usedEntryCount, firstFreeEntry) = (0, 0, NONE);
    }

    private static int[] CreateEmptyIndices(int count)
    {
        var indices = new int[count];
        Array.Fill(indices, NONE);
        return indices;
    }

    private int AllocateEntry()
    {
        if (firstFreeEntry == NONE)
        {
            if (usedEntryCount == entries.Length)
                Array.Resize(ref entries, 2 * usedEntryCount);
            return usedEntryCount++;
        }
        var index = firstFreeEntry;
        firstFreeEntry = entries[index].Next;
        return index;
    }

    private void GrowNewestEntryIndices(int cost)
    {
        var more = CreateEmptyIndices(Math.Max(2 * newestEntryIndices.Length, cost + 1));
        newestEntryIndices.CopyTo(more, 0);
        newestEntryIndices = more;
    }
}
