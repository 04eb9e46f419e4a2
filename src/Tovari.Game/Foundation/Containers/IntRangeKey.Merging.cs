/*
 * Cuts integer bands where they meet. Merge feeds the keys one at a time into MergeInternal, with
 * the set built so far; that method cuts a key and a band that meet with Split, then calls itself
 * with the pieces and the later bands. IntRangeKeyComparer orders the sets and drops equal bands.
 */
namespace Tovari;

public partial class IntRangeKey
{
    /// <summary>The union of both bands, cut at every bound. Bands that don't meet are returned themselves.</summary>
    public List<IntRangeKey> Split(IntRangeKey other)
    {
        if (!IsOverlapped(other))
            return low < other.low ? [this, other] : [other, this];

        var sharedLow = Math.Max(low, other.low);
        var sharedHigh = Math.Min(high, other.high);
        var pieces = new List<IntRangeKey>(3);
        // A piece below the shared part exists only if the lower bounds differ, so sharedLow - 1
        // can't overflow. 1..10 and 4..6 give 1..3, 4..6 and 7..10.
        if (low != other.low)
            pieces.Add(new IntRangeKey(Math.Min(low, other.low), sharedLow - 1));
        pieces.Add(new IntRangeKey(sharedLow, sharedHigh));
        if (high != other.high)
            pieces.Add(new IntRangeKey(sharedHigh + 1, Math.Max(high, other.high)));
        return pieces;
    }

    /// <summary>Bands that don't overlap, covering the same numbers as the list and cut at every bound of it.</summary>
    public static SortedSet<IntRangeKey> Merge(List<IntRangeKey> list)
    {
        var merged = new SortedSet<IntRangeKey>(IntRangeKeyComparer.instance);
        foreach (var key in list)
            merged = MergeInternal([key], merged);
        return merged;
    }

    internal static SortedSet<IntRangeKey> MergeInternal(List<IntRangeKey> newKeys, SortedSet<IntRangeKey> baseList)
    {
        var result = new SortedSet<IntRangeKey>(IntRangeKeyComparer.instance);
        var bands = baseList.ToArray();
        for (var n = 0; n < newKeys.Count; n++)
        {
            for (var b = 0; b < bands.Length; b++)
            {
                if (!bands[b].IsOverlapped(newKeys[n]))
                {
                    result.Add(bands[b]);
                    continue;
                }

                var pieces = bands[b].Split(newKeys[n]);
                // Split returned a new list, so newKeys stays unchanged while its unexamined keys
                // join the pieces.
                pieces.AddRange(newKeys.Skip(n + 1));
                var rest = new SortedSet<IntRangeKey>(bands.Skip(b + 1), IntRangeKeyComparer.instance);
                result.UnionWith(MergeInternal(pieces, rest));
                // The call above took over the remaining keys and bands, so both loops must end.
                return result;
            }
            result.Add(newKeys[n]);
        }
        return result;
    }
}
