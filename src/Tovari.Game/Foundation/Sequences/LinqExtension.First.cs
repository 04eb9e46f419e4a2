/*
 * Returns the first element of a sequence, or the default of T when there is none, so an empty
 * sequence of numbers gives 0 instead of an exception. Indexable collections and linked lists are
 * read directly, while the other overloads step an enumerator. A null source still throws.
 */
namespace Tovari;

public static partial class LinqExtension
{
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

    /// <summary>Steps the cursor once; it is neither rewound nor released.</summary>
    public static T1? SafeFirstOrDefault<T1, T2>(this T2 e) where T2 : IEnumerator<T1> => e.MoveNext() ? e.Current : default;

    /// <summary>
    /// Stops at the first match; a matching element that equals the default looks the same as no
    /// match.
    /// </summary>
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
}
