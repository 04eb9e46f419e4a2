namespace Tovari;

/// <summary>By lower, then upper bound; a missing key comes last.</summary>
public readonly struct IntRangeKeyComparer : IComparer<IntRangeKey?>
{
    public static readonly IntRangeKeyComparer instance = new();

    public int Compare(IntRangeKey? x, IntRangeKey? y)
    {
        if (x == null)
            return y == null ? 0 : 1;
        return y == null ? -1 : x.CompareTo(y);
    }
}
