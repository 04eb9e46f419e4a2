/*
 * Represents an integer range that can serve as a dictionary key or as an element of a sorted set.
 * Merge feeds ranges one at a time into such a set: MergeInternal looks for a stored range that
 * overlaps the new one, Split cuts the two apart, and the pieces go on recursively against the
 * stored ranges that remain.
 */
using System.Globalization;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>A range of integers that includes both bounds, such as the ranks that win the same prize.</summary>
[JsonObject(MemberSerialization.Fields)]
[WireType]
public class IntRangeKey : IEquatable<IntRangeKey>, IComparable<IntRangeKey>
{
    /// <summary>
    /// Neither bound may change while the range is in a hash-based or sorted collection, because
    /// GetHashCode and CompareTo read both.
    /// </summary>
    public int low;
    public int high;

    public IntRangeKey()
    {
    }

    public IntRangeKey(int low, int high)
    {
        if (high < low)
            throw new ArgumentException(null);
        this.low = low;
        this.high = high;
    }

    /// <summary>
    /// A single shared bound is enough: 1–5 and 5–9 overlap, 1–5 and 6–9 don't.
    /// </summary>
    public bool IsOverlapped(IntRangeKey other) => low <= other.high && other.low <= high;

    public bool Equals(IntRangeKey? other) => other != null && low == other.low && high == other.high;

    public override bool Equals(object? obj) => Equals(obj as IntRangeKey);

    public int CompareTo(IntRangeKey? other)
    {
        ArgumentNullException.ThrowIfNull(other);
        // The result is 0 only for equal ranges, so a sorted set drops nothing but exact
        // duplicates.
        return low == other.low ? high.CompareTo(other.high) : low.CompareTo(other.low);
    }

    public override int GetHashCode()
    {
        // Computed as long so that large bounds can't overflow; the next line folds the upper half
        // into the result.
        var mixed = 16337 + 31L * low + high;
        return (int)mixed ^ (int)(mixed >> 32);
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"IntRangeKey low={low} high={high}");

    /// <summary>Splits the two ranges at their bounds if they overlap. The returned ranges don't overlap.</summary>
    public List<IntRangeKey> Split(IntRangeKey other)
    {
        if (!IsOverlapped(other))
            return low < other.low ? [this, other] : [other, this];

        var sharedLow = Math.Max(low, other.low);
        var sharedHigh = Math.Min(high, other.high);
        var pieces = new List<IntRangeKey>(3);
        // For 1–10 and 5–20 the pieces are 1–4, 5–10 and 11–20. Equal bounds give no piece on
        // their side, so neither the subtraction here nor the addition below can pass the int
        // limits.
        if (low != other.low)
            pieces.Add(new IntRangeKey(Math.Min(low, other.low), sharedLow - 1));
        pieces.Add(new IntRangeKey(sharedLow, sharedHigh));
        if (high != other.high)
            pieces.Add(new IntRangeKey(sharedHigh + 1, Math.Max(high, other.high)));
        return pieces;
    }

    /// <summary>Splits the ranges at their bounds. With more than two ranges, some of the results can still overlap.</summary>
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

                // Earlier bands are already in the result, so only later ones are passed on, which
                // also ends the recursion. With bands 1–10 and 20–30 and the new key 5–25, the
                // call gets 1–4, 5–10 and 11–25 to merge with 20–30.
                var pieces = bands[b].Split(newKeys[n]);
                pieces.AddRange(newKeys.Skip(n + 1));
                var rest = new SortedSet<IntRangeKey>(bands.Skip(b + 1), IntRangeKeyComparer.instance);
                result.UnionWith(MergeInternal(pieces, rest));
                return result;
            }
            result.Add(newKeys[n]);
        }
        return result;
    }
}

/// <summary>Sorts by lower, then by upper bound. Null comes last.</summary>
public readonly struct IntRangeKeyComparer : IComparer<IntRangeKey?>
{
    public static readonly IntRangeKeyComparer instance = new();

    public int Compare(IntRangeKey? x, IntRangeKey? y)
    {
        // Handled here because CompareTo throws on null.
        if (x == null)
            return y == null ? 0 : 1;
        return y == null ? -1 : x.CompareTo(y);
    }
}
