namespace Tovari;

/// <summary>
/// The key of a shared path finder. Its order is the order in which finders hear of changes, so the names of the
/// target classes are part of a battle's result.
/// </summary>
public readonly record struct GridPathFinderStatus(int Range, int MinRange, Type FavoriteType, bool Jumpability)
    : IComparable<GridPathFinderStatus>
{
    public static GridPathFinderStatus Create(int range, int minRange, Type favoriteType, bool jumpability) =>
        new(range, minRange, favoriteType, jumpability);

    public int CompareTo(GridPathFinderStatus b)
    {
        if (Range != b.Range)
            return Range.CompareTo(b.Range);
        if (MinRange != b.MinRange)
            return MinRange.CompareTo(b.MinRange);
        if (Jumpability != b.Jumpability)
            return Jumpability ? 1 : -1;
        return MathUtils.Sign(string.CompareOrdinal(FavoriteType.Name, b.FavoriteType.Name));
    }

    public override int GetHashCode() => Range ^ FavoriteType.GetHashCode() ^ (Jumpability ? int.MaxValue : 0);

    public override string ToString() =>
        $"GridPathFinderStatus : Range {Range}, FavoriteType {FavoriteType.Name}, Jumpability {Jumpability}";
}
