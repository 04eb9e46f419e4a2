namespace Tovari.Engine;

/// <summary>
/// Sorts keys without mixing equal ones. Where few keys changed since the last call, only those are sorted and put
/// between the others.
/// </summary>
internal sealed class DrawOrder
{
    private readonly int[] places = new int[256];
    private Entry[] entries = [];
    private Entry[] spare = [];
    private Entry[] changed = [];
    private int count;

    internal struct Entry : IComparable<Entry>
    {
        public ulong High;
        public ulong Low;
        public int Index;

        public readonly int CompareTo(Entry other)
        {
            if (High != other.High)
                return High < other.High ? -1 : 1;
            if (Low != other.Low)
                return Low < other.Low ? -1 : 1;
            return Index.CompareTo(other.Index);
        }
    }

    /// <summary>The numbers of the items in their order; good until the next call.</summary>
    public ReadOnlySpan<Entry> Sort(ReadOnlySpan<DrawList.Item> items)
    {
        if (items.Length != count || !TryRepair(items))
            SortAnew(items);
        return entries.AsSpan(0, count);
    }

    /// <summary>False when so much changed that sorting everything costs less.</summary>
    private bool TryRepair(ReadOnlySpan<DrawList.Item> items)
    {
        var (kept, loose) = (0, 0);
        foreach (ref readonly var entry in entries.AsSpan(0, count))
        {
            ref readonly var key = ref items[entry.Index].Key;
            if (key.High == entry.High && key.Low == entry.Low)
                spare[kept++] = entry;
            else if (loose < changed.Length)
                changed[loose++] = new Entry { High = key.High, Low = key.Low, Index = entry.Index };
            else
                return false;
        }
        if (loose == 0)
            return true;
        changed.AsSpan(0, loose).Sort();
        // From the end, so that the kept ones can move up within their own array.
        for (var to = count - 1; loose > 0; to--)
            spare[to] = kept > 0 && spare[kept - 1].CompareTo(changed[loose - 1]) > 0 ? spare[--kept] : changed[--loose];
        (entries, spare) = (spare, entries);
        return true;
    }

    /// <summary>
    /// Goes byte by byte through those bytes in which the keys differ, which are few: most of a scene shares its layer
    /// and stands in no panel.
    /// </summary>
    private void SortAnew(ReadOnlySpan<DrawList.Item> items)
    {
        if (entries.Length < items.Length)
            (entries, spare, changed) = (new Entry[items.Length * 2], new Entry[items.Length * 2], new Entry[items.Length / 4 + 1]);
        count = items.Length;
        var (high, low) = (0ul, 0ul);
        for (var i = 0; i < items.Length; i++)
        {
            ref readonly var key = ref items[i].Key;
            entries[i] = new Entry { High = key.High, Low = key.Low, Index = i };
            (high, low) = (high | key.High ^ entries[0].High, low | key.Low ^ entries[0].Low);
        }
        for (var shift = 0; shift < 64; shift += 8)
        {
            if ((byte)(low >> shift) != 0)
                SortByLow(shift);
        }
        for (var shift = 0; shift < 64; shift += 8)
        {
            if ((byte)(high >> shift) != 0)
                SortByHigh(shift);
        }
    }

    private void SortByLow(int shift)
    {
        Array.Clear(places);
        foreach (ref readonly var entry in entries.AsSpan(0, count))
            places[(byte)(entry.Low >> shift)]++;
        CountsToPlaces();
        foreach (ref readonly var entry in entries.AsSpan(0, count))
            spare[places[(byte)(entry.Low >> shift)]++] = entry;
        (entries, spare) = (spare, entries);
    }

    private void SortByHigh(int shift)
    {
        Array.Clear(places);
        foreach (ref readonly var entry in entries.AsSpan(0, count))
            places[(byte)(entry.High >> shift)]++;
        CountsToPlaces();
        foreach (ref readonly var entry in entries.AsSpan(0, count))
            spare[places[(byte)(entry.High >> shift)]++] = entry;
        (entries, spare) = (spare, entries);
    }

    private void CountsToPlaces()
    {
        var place = 0;
        foreach (ref var number in places.AsSpan())
            (number, place) = (place, place + number);
    }
}
