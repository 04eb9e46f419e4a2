namespace Tovari.Engine;

/// <summary>
/// Sorts keys without mixing equal ones. It goes byte by byte through those bytes in which the keys differ, which are
/// few: most of a scene shares its layer and stands in no panel.
/// </summary>
internal sealed class DrawOrder
{
    private readonly int[] places = new int[256];
    private Entry[] entries = [];
    private Entry[] spare = [];
    private int count;

    internal struct Entry
    {
        public ulong High;
        public ulong Low;
        public int Index;
    }

    /// <summary>The numbers of the items in their order; good until the next call.</summary>
    public ReadOnlySpan<Entry> Sort(ReadOnlySpan<DrawList.Item> items)
    {
        if (entries.Length < items.Length)
            (entries, spare) = (new Entry[items.Length * 2], new Entry[items.Length * 2]);
        count = items.Length;
        var (from, to) = (entries, spare);
        var (high, low) = (0ul, 0ul);
        for (var i = 0; i < items.Length; i++)
        {
            ref readonly var key = ref items[i].Key;
            from[i] = new Entry { High = key.High, Low = key.Low, Index = i };
            (high, low) = (high | key.High ^ from[0].High, low | key.Low ^ from[0].Low);
        }
        for (var shift = 0; shift < 64; shift += 8)
        {
            if ((byte)(low >> shift) == 0)
                continue;
            SortByLow(from, to, shift);
            (from, to) = (to, from);
        }
        for (var shift = 0; shift < 64; shift += 8)
        {
            if ((byte)(high >> shift) == 0)
                continue;
            SortByHigh(from, to, shift);
            (from, to) = (to, from);
        }
        return from.AsSpan(0, count);
    }

    private void SortByLow(Entry[] from, Entry[] to, int shift)
    {
        Array.Clear(places);
        foreach (ref readonly var entry in from.AsSpan(0, count))
            places[(byte)(entry.Low >> shift)]++;
        CountsToPlaces();
        foreach (ref readonly var entry in from.AsSpan(0, count))
            to[places[(byte)(entry.Low >> shift)]++] = entry;
    }

    private void SortByHigh(Entry[] from, Entry[] to, int shift)
    {
        Array.Clear(places);
        foreach (ref readonly var entry in from.AsSpan(0, count))
            places[(byte)(entry.High >> shift)]++;
        CountsToPlaces();
        foreach (ref readonly var entry in from.AsSpan(0, count))
            to[places[(byte)(entry.High >> shift)]++] = entry;
    }

    private void CountsToPlaces()
    {
        var place = 0;
        foreach (ref var number in places.AsSpan())
            (number, place) = (place, place + number);
    }
}
