namespace Tovari.Engine;

/// <summary>
/// A stable sort for draw keys. Starts from the previous order if the number of keys is the same: that is faster while few keys change places.
/// </summary>
internal sealed class DrawOrder
{
    private readonly int[] offsets = new int[256];
    private Entry[] entries = [];

    /// <summary>Receives the result of each pass of the radix sort, and is then swapped with <see cref="entries"/>.</summary>
    private Entry[] spareEntries = [];

    private int count;

    internal struct Entry
    {
        public ulong HighBits;
        public ulong LowBits;
        public int Index;

        public readonly bool ComesBefore(in Entry other)
        {
            if (HighBits != other.HighBits)
                return HighBits < other.HighBits;
            return LowBits != other.LowBits ? LowBits < other.LowBits : Index < other.Index;
        }
    }

    /// <summary>Returns the keys with their indices, in drawing order. Valid until the next call.</summary>
    public ReadOnlySpan<Entry> Sort(ReadOnlySpan<DrawKey> keys)
    {
        if (keys.Length != count || !TrySortPreviousOrder(keys))
            SortCompletely(keys);
        return entries.AsSpan(0, count);
    }

    /// <summary>An insertion sort of the previous order. Returns false if it takes so many steps that a complete sort is faster.</summary>
    private bool TrySortPreviousOrder(ReadOnlySpan<DrawKey> keys)
    {
        var all = entries.AsSpan(0, count);
        var stepsLeft = count * 8;
        for (var i = 0; i < all.Length && stepsLeft >= 0; i++)
        {
            ref var entry = ref all[i];
            ref readonly var key = ref keys[entry.Index];
            (entry.HighBits, entry.LowBits) = (key.HighBits, key.LowBits);
            if (i > 0 && entry.ComesBefore(all[i - 1]))
                stepsLeft -= MoveTowardsStart(all, i);
        }
        return stepsLeft >= 0;
    }

    /// <summary>Moves an entry to its place among those before it. Returns how many entries it has passed.</summary>
    private static int MoveTowardsStart(Span<Entry> all, int from)
    {
        var entry = all[from];
        var to = from;
        for (; to > 0 && entry.ComesBefore(all[to - 1]); to--)
            all[to] = all[to - 1];
        all[to] = entry;
        return from - to;
    }

    /// <summary>A radix sort. Skips the bytes that are the same in all keys, such as those of the panel if no object is in one.</summary>
    private void SortCompletely(ReadOnlySpan<DrawKey> keys)
    {
        if (entries.Length < keys.Length)
            (entries, spareEntries) = (new Entry[keys.Length * 2], new Entry[keys.Length * 2]);
        count = keys.Length;
        // The bits in which any key differs from the first one.
        var (high, low) = (0ul, 0ul);
        for (var i = 0; i < keys.Length; i++)
        {
            entries[i] = new Entry { HighBits = keys[i].HighBits, LowBits = keys[i].LowBits, Index = i };
            (high, low) = (high | keys[i].HighBits ^ entries[0].HighBits, low | keys[i].LowBits ^ entries[0].LowBits);
        }
        for (var shift = 0; shift < 64; shift += 8)
        {
            if ((byte)(low >> shift) != 0)
                SortByByteOfLowBits(shift);
        }
        for (var shift = 0; shift < 64; shift += 8)
        {
            if ((byte)(high >> shift) != 0)
                SortByByteOfHighBits(shift);
        }
    }

    private void SortByByteOfLowBits(int shift)
    {
        Array.Clear(offsets);
        foreach (ref readonly var entry in entries.AsSpan(0, count))
            offsets[(byte)(entry.LowBits >> shift)]++;
        ConvertCountsToOffsets();
        foreach (ref readonly var entry in entries.AsSpan(0, count))
            spareEntries[offsets[(byte)(entry.LowBits >> shift)]++] = entry;
        (entries, spareEntries) = (spareEntries, entries);
    }

    private void SortByByteOfHighBits(int shift)
    {
        Array.Clear(offsets);
        foreach (ref readonly var entry in entries.AsSpan(0, count))
            offsets[(byte)(entry.HighBits >> shift)]++;
        ConvertCountsToOffsets();
        foreach (ref readonly var entry in entries.AsSpan(0, count))
            spareEntries[offsets[(byte)(entry.HighBits >> shift)]++] = entry;
        (entries, spareEntries) = (spareEntries, entries);
    }

    /// <summary>Replaces the number of entries for each byte value with the index at which these entries begin after sorting.</summary>
    private void ConvertCountsToOffsets()
    {
        var place = 0;
        foreach (ref var number in offsets.AsSpan())
            (number, place) = (place, place + number);
    }
}
