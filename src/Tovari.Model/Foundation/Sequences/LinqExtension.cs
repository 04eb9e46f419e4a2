namespace Tovari;

/// <summary>Extension methods for sequences. Sums wrap around on overflow.</summary>
public static partial class LinqExtension
{
    public static void ForEach<T>(this HashSet<T> source, Action<T> action)
    {
        foreach (var element in source)
            action(element);
    }

    public static void ForEach<T>(this IEnumerable<T> source, Action<T> action)
    {
        foreach (var element in source)
            action(element);
    }

    public static void ForEach<T>(this IEnumerable<T> source, Action<T, int> action)
    {
        var index = 0;
        foreach (var element in source)
            action(element, index++);
    }

    /// <summary>True for null as well.</summary>
    public static bool IsEnumerableEmpty<T>(this IEnumerable<T>? list)
    {
        if (list == null)
            return true;
        using var cursor = list.GetEnumerator();
        return !cursor.MoveNext();
    }

    /// <summary>Returns whether both sequences have equal elements in the same order.</summary>
    public static bool IsEqual<T>(this IEnumerable<T> a, IEnumerable<T> b)
    {
        using var left = a.GetEnumerator();
        using var right = b.GetEnumerator();
        while (true)
        {
            var (hasLeft, hasRight) = (left.MoveNext(), right.MoveNext());
            if (!hasLeft || !hasRight)
                return hasLeft == hasRight;
            if (!left.Current!.Equals(right.Current))
                return false;
        }
    }

    public static int SafeIntSum<T>(this IEnumerable<T> source, Func<T, int> func)
    {
        var sum = 0;
        foreach (var element in source)
            sum = unchecked(sum + func(element));
        return sum;
    }

    public static long SafeLongSum<T>(this IEnumerable<T> source, Func<T, long> func)
    {
        var sum = 0L;
        foreach (var element in source)
            sum = unchecked(sum + func(element));
        return sum;
    }

    public static int IndexOf<T>(this IEnumerable<T> list, T value) where T : IEquatable<T>
        => list.IndexOf(value, EqualityComparer<T>.Default);

    /// <summary>−1 when no element equals the value.</summary>
    public static int IndexOf<T>(this IEnumerable<T> list, T value, IEqualityComparer<T> comparer)
    {
        var index = 0;
        foreach (var element in list)
        {
            if (comparer.Equals(element, value))
                return index;
            index++;
        }
        return -1;
    }

    /// <summary>
    /// Returns the elements with the smallest key, but sometimes without the first: for the keys 2, 2, 1, 1, only the last element is returned.
    /// </summary>
    public static List<T> WhereMin<T, V>(this IEnumerable<T> source, Func<T, V> eval) where V : IComparable<V>
        => WhereMinMax(source, eval, isMin: true);

    /// <summary>Like WhereMin, but for the largest key.</summary>
    public static List<T> WhereMax<T, V>(this IEnumerable<T> source, Func<T, V> eval) where V : IComparable<V>
        => WhereMinMax(source, eval, isMin: false);

    internal static List<T> WhereMinMax<T, V>(IEnumerable<T> source, Func<T, V> eval, bool isMin) where V : IComparable<V>
    {
        using var cursor = source.GetEnumerator();
        if (!cursor.MoveNext())
            return [];

        var leader = cursor.Current;
        var best = eval(leader);
        List<T>? ties = null;
        while (cursor.MoveNext())
        {
            var element = cursor.Current;
            var key = eval(element);
            var order = key.CompareTo(best);
            if (isMin ? order < 0 : order > 0)
            {
                // The new leader isn't added to an existing list. It is therefore missing in the result if another element has the same key.
                ties?.Clear();
                best = key;
                leader = element;
            }
            else if (order == 0)
            {
                ties ??= [leader];
                ties.Add(element);
            }
        }
        return ties is { Count: > 0 } ? ties : [leader];
    }

    public static T? SafeFirstOrDefault<T>(this T[] source) => source.Length < 1 ? default : source[0];

    public static T? SafeFirstOrDefault<T>(this List<T> source) => source.Count > 0 ? source[0] : default;

    public static T? SafeFirstOrDefault<T>(this System.Collections.ObjectModel.ReadOnlyCollection<T> source)
        => source.Count > 0 ? source[0] : default;

    public static T? SafeFirstOrDefault<T>(this HashSet<T> source)
    {
        foreach (var element in source)
            return element;
        return default;
    }

    public static T? SafeFirstOrDefault<T>(this LinkedList<T> source) => source.First == null ? default : source.First.Value;

    /// <summary>Returns the next element of the enumerator. Neither resets nor disposes the enumerator.</summary>
    public static T1? SafeFirstOrDefault<T1, T2>(this T2 e) where T2 : IEnumerator<T1> => e.MoveNext() ? e.Current : default;

    public static T? SafeFirstOrDefault<T>(this IEnumerable<T> source, Func<T, bool> func)
    {
        foreach (var element in source)
        {
            if (func(element))
                return element;
        }
        return default;
    }

    public static T? SafeFirstOrDefaultLinq<T>(this IEnumerable<T> source)
    {
        foreach (var element in source)
            return element;
        return default;
    }

    public static IEnumerable<T> SafeSelect<T, U>(this IEnumerable<U> source, Func<U, T> func)
    {
        foreach (var element in source)
            yield return func(element);
    }

    /// <summary>Continues from the current position of the enumerator, and doesn't dispose it.</summary>
    public static IEnumerable<U> Select<T, U>(this IEnumerator<T> e, Func<T, U> func)
    {
        while (e.MoveNext())
            yield return func(e.Current);
    }

    /// <summary>
    /// Returns consecutive chunks; the last one can be shorter. They share an enumerator, so each must be read completely before the next.
    /// </summary>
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

    /// <summary>Advances the enumerator at most <paramref name="count"/> times, and returns the elements.</summary>
    internal static IEnumerable<T> Take<T>(IEnumerator<T> enumerator, int count)
    {
        while (--count >= 0 && enumerator.MoveNext())
            yield return enumerator.Current;
    }
}

/// <summary>Lets `foreach` use a copy of a struct enumerator without allocating.</summary>
public readonly struct EnumeratorCarrier<T, U>(T e) where T : IEnumerator<U>
{
    public T GetEnumerator() => e;
}
