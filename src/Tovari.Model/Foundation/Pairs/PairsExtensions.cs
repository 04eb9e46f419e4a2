namespace Tovari;

/// <summary>Checks ranges of integers, given as pairs.</summary>
public static class PairsExtensions
{
    /// <summary>Throws if ranges overlap. A range may start where the previous one ends.</summary>
    public static void CheckOverlap(this IEnumerable<Pair<int, int>> pairs, string msg = "")
        => CheckNeighbours(pairs, msg, static (prev, cur) => cur.t1 >= prev.t2);

    /// <summary>Throws unless each range starts one after the end of the previous one.</summary>
    public static void CheckContinuity(this IEnumerable<Pair<int, int>> pairs, string msg = "")
        => CheckNeighbours(pairs, msg, static (prev, cur) => cur.t1 == prev.t2 + 1);

    private static void CheckNeighbours(IEnumerable<Pair<int, int>> pairs, string msg, Func<Pair<int, int>, Pair<int, int>, bool> isValid)
    {
        var sorted = pairs.OrderBy(p => p.t1).ToList();
        for (var i = 1; i < sorted.Count; i++)
        {
            var (prev, cur) = (sorted[i - 1], sorted[i]);
            if (!isValid(prev, cur))
                throw new Exception($"{msg} {prev.t1}~{prev.t2} {cur.t1}~{cur.t2}");
        }
    }
}
