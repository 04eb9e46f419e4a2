namespace Tovari.Content;

/// <summary>Finds the name that a misspelt one was meant to be.</summary>
internal static class Spelling
{
    private const int ShortList = 8;

    /// <summary>To put behind a message: the nearest name, else all names when they are few, else nothing.</summary>
    public static string Suggest(string name, IReadOnlyCollection<string> known)
    {
        var nearest = known.MinBy(k => Measure(name, k));
        if (nearest != null && Measure(name, nearest) <= Math.Max(1, name.Length / 3))
            return $"; did you mean {nearest}?";
        return known.Count is > 0 and <= ShortList ? $"; there are {string.Join(", ", known)}" : "";
    }

    /// <summary>How many letters to add, drop or change. Capitals count as small letters.</summary>
    private static int Measure(string from, string to)
    {
        // The distances from the letters so far to each beginning of the other name.
        var row = Enumerable.Range(0, to.Length + 1).ToArray();
        for (var i = 1; i <= from.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= to.Length; j++)
            {
                var change = char.ToLowerInvariant(from[i - 1]) == char.ToLowerInvariant(to[j - 1]) ? 0 : 1;
                (corner, row[j]) = (row[j], Math.Min(Math.Min(row[j], row[j - 1]) + 1, corner + change));
            }
        }
        return row[^1];
    }
}
