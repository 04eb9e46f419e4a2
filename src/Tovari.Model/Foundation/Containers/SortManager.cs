namespace Tovari;

/// <summary>A sequence of comparisons. The first result that isn't 0 decides.</summary>
public class SortManager<T>
{
    public List<SortData> SortDataList { get; set; } = [];

    public bool HasSortData => SortDataList is { Count: > 0 };

    public void Add(Comparison<T> sortFunc, SortOrderType sortOrderType) => SortDataList.Add(new SortData(sortOrderType, sortFunc));

    /// <summary>Compares two elements, like a <see cref="Comparison{T}"/>.</summary>
    public int SortByCombinedFuncs(T a, T b)
    {
        foreach (var step in SortDataList)
        {
            var result = step.ExecuteSortFunc(a, b);
            if (result != 0)
                return result;
        }
        return 0;
    }

    /// <summary>One comparison of the sequence. <see cref="SortOrderType.Ascending"/> reverses the order of <see cref="SortFunc"/>.</summary>
    public class SortData(SortOrderType orderType, Comparison<T> sortFunc)
    {
        public SortOrderType OrderType { get; } = orderType;

        public Comparison<T> SortFunc { get; } = sortFunc;

        public int ExecuteSortFunc(T a, T b) => OrderType switch
        {
            SortOrderType.Descending => SortFunc(a, b),
            SortOrderType.Ascending => SortFunc(b, a),
            _ => throw new Exception("Unknown Order Type!?" + OrderType),
        };
    }
}

public enum SortOrderType : byte
{
    Ascending = 0,
    Descending = 1,
}
