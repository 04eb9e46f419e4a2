namespace Tovari;

public static partial class LinqExtension
{
    public static IEnumerable<T> SafeSelect<T, U>(this IEnumerable<U> source, Func<U, T> func)
    {
        foreach (var element in source)
            yield return func(element);
    }

    /// <summary>Goes on from where the cursor stands, and doesn't release it.</summary>
    public static IEnumerable<U> Select<T, U>(this IEnumerator<T> e, Func<T, U> func)
    {
        while (e.MoveNext())
            yield return func(e.Current);
    }

    /// <summary>Consecutive chunks, the last one shorter. They share one cursor: walk each to its end before the next.</summary>
    public static IEnumerable<IEnumerable<T>> Divide<T>(this ICollection<T> collection, int count)
    {
        var full = collection.Count / count;
        var rest = collection.Count - count * full;
        using var cursor = collection.GetEnumerator();
        for (var i = 0; i < full; i++)
            yield return Take(cursor, count);
        if (rest >= 1)
            yield return Take(cursor, rest);
    }

    public static EnumeratorCarrier<T, U> GetEnumerable<T, U>(this T e) where T : IEnumerator<U> => new(e);

    public static UnitEnumeratorCarrier<T> GetEnumerable<T>(this T e) where T : IEnumerator<Unit> => new(e);

    /// <summary>At most so many further elements; never steps the cursor past the last one it yields.</summary>
    internal static IEnumerable<T> Take<T>(IEnumerator<T> enumerator, int count)
    {
        while (--count >= 0 && enumerator.MoveNext())
            yield return enumerator.Current;
    }
}
