using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// Sorts keys without mixing equal ones. It goes byte by byte through those bytes in which the keys differ, which are
/// few: most of a scene shares its layer and stands in no panel.
/// </summary>
internal sealed class DrawOrder
{
    private readonly int[] counts = new int[256];
    private Entry[] entries = new Entry[64];
    private Entry[] sorted = [];
    private Entry[] spare = [];
    private int count;

    [StructLayout(LayoutKind.Sequential)]
    internal struct Entry
    {
        public ulong High;
        public ulong Low;
        public int Index;
    }

    public void Clear() => count = 0;

    /// <summary>Gives the number of the added key, from 0.</summary>
    public int Add(DrawKey key)
    {
        if (count == entries.Length)
            Array.Resize(ref entries, count * 2);
        entries[count] = new Entry { High = key.High, Low = key.Low, Index = count };
        return count++;
    }

    public ReadOnlySpan<Entry> Sort()
    {
        if (count < 2)
            return entries.AsSpan(0, count);
        if (sorted.Length < count)
            (sorted, spare) = (new Entry[entries.Length], new Entry[entries.Length]);

        var (high, low) = Differences();
        // The added entries stay as they are, so that every pass reads one array and writes another.
        var from = entries;
        for (var pass = 0; pass < 16; pass++)
        {
            var shift = pass % 8 * 8;
            if (((pass < 8 ? low : high) >> shift & 0xff) == 0)
                continue;
            var to = from == sorted ? spare : sorted;
            if (pass < 8)
                SortByLow(from, to, shift);
            else
                SortByHigh(from, to, shift);
            from = to;
        }
        return from.AsSpan(0, count);
    }

    private (ulong High, ulong Low) Differences()
    {
        var (high, low) = (0ul, 0ul);
        ref readonly var first = ref entries[0];
        foreach (ref readonly var entry in entries.AsSpan(0, count))
            (high, low) = (high | entry.High ^ first.High, low | entry.Low ^ first.Low);
        return (high, low);
    }

    private void SortByLow(Entry[] from, Entry[] to, int shift)
    {
        Array.Clear(counts);
        foreach (ref readonly var entry in from.AsSpan(0, count))
            counts[(byte)(entry.Low >> shift)]++;
        CountsToPlaces();
        foreach (ref readonly var entry in from.AsSpan(0, count))
            to[counts[(byte)(entry.Low >> shift)]++] = entry;
    }

    private void SortByHigh(Entry[] from, Entry[] to, int shift)
    {
        Array.Clear(counts);
        foreach (ref readonly var entry in from.AsSpan(0, count))
            counts[(byte)(entry.High >> shift)]++;
        CountsToPlaces();
        foreach (ref readonly var entry in from.AsSpan(0, count))
            to[counts[(byte)(entry.High >> shift)]++] = entry;
    }

    private void CountsToPlaces()
    {
        var place = 0;
        foreach (ref var count in counts.AsSpan())
            (count, place) = (place, place + count);
    }
}
