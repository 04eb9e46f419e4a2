namespace Tovari;

public static partial class LinqExtension
{
    /// <summary>
    /// Elements that share the least key. Which of them stands first, and which are left out after a better key
    /// replaced an earlier tie, decides targets in battle and is repeated by the server: don't tidy it up.
    /// </summary>
    public static List<T> WhereMin<T, V>(this IEnumerable<T> source, Func<T, V> eval) where V : IComparable<V>
        => WhereMinMax(source, eval, isMin: true);

    /// <summary>The same for the greatest key.</summary>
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
                // An emptied list of ties stays in place, and the new leader isn't put into it.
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
}
