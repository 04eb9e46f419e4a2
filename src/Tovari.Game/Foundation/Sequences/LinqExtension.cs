namespace Tovari;

/// <summary>
/// Sequence helpers for all of the game. Sums wrap instead of failing, first elements of empty sequences are default
/// values, and common collections are read without a cursor object.
/// </summary>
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

    /// <summary>The same elements in the same order.</summary>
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
}
