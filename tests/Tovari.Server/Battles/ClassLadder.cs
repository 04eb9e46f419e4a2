namespace Tovari.Server;

/// <summary>
/// Assigns a range of ratings to each class of the tournament or league. All ranges have the same size, except that of the highest class, which has
/// no upper limit.
/// </summary>
internal static class ClassLadder<T> where T : struct, Enum
{
    private const int RATINGS_PER_CLASS = 100;

    private static readonly T[] Classes = Enum.GetValues<T>();

    public static ClassRatingList<T> GetRatingRanges()
    {
        var rates = new ClassRatingList<T>();
        for (var i = 0; i < Classes.Length; i++)
            rates.Add(Classes[i], new() { RateLow = i * RATINGS_PER_CLASS, RateHigh = i == Classes.Length - 1 ? int.MaxValue : (i + 1) * RATINGS_PER_CLASS - 1 });
        return rates;
    }

    public static T GetClass(int rate) => Classes[Math.Clamp(rate / RATINGS_PER_CLASS, 0, Classes.Length - 1)];

    /// <summary>Returns the class above; null for the highest one.</summary>
    public static T? GetNext(T value) => GetIndex(value) + 1 is var next && next < Classes.Length ? Classes[next] : null;

    /// <summary>Returns the position of the class, from 0 for the lowest.</summary>
    public static int GetIndex(T value) => Array.IndexOf(Classes, value);
}
