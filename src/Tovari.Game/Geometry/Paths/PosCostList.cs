namespace Tovari;

/// <summary>
/// The open list of a search: cells by small integer costs, the cheapest first and the newest first within one cost.
/// A cell may be queued again at a lower cost; the searches skip the outdated entry when it comes out.
/// </summary>
internal class PosCostList(int costs)
{
    private struct Entry
    {
        public int Pos;
        public int Older;
    }

    /// <summary>For each cost the entry queued last; 0 is none.</summary>
    private int[] newest = new int[costs];

    /// <summary>All entries, each linked to an older one of its cost. The first slot stays unused.</summary>
    private Entry[] entries = new Entry[2048];
    private int used = 1;
    private int free;

    private int lowest;
    private int count;

    public void Add(int pos, int cost)
    {
        if (cost >= newest.Length)
            Array.Resize(ref newest, Math.Max(2 * newest.Length, cost + 1));

        var entry = free;
        if (entry != 0)
            free = entries[entry].Older;
        else
            entry = TakeUnusedEntry();
        entries[entry].Pos = pos;
        entries[entry].Older = newest[cost];
        newest[cost] = entry;

        if (count++ == 0 || cost < lowest)
            lowest = cost;
    }

    public bool PopLowest(out int pos, out int cost)
    {
        if (count == 0)
        {
            pos = cost = 0;
            return false;
        }

        while (newest[lowest] == 0)
            lowest++;
        cost = lowest;
        var entry = newest[cost];
        pos = entries[entry].Pos;
        newest[cost] = entries[entry].Older;
        entries[entry].Older = free;
        free = entry;
        count--;
        return true;
    }

    public void Clear()
    {
        Array.Clear(newest);
        used = 1;
        free = 0;
        count = 0;
    }

    private int TakeUnusedEntry()
    {
        if (used == entries.Length)
            Array.Resize(ref entries, 2 * entries.Length);
        return used++;
    }
}
