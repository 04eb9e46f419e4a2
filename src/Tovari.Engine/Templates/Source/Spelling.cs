namespace Tovari.Engine;

/// <summary>Suggests existing names instead of one that doesn't exist.</summary>
internal static class Spelling
{
    private const int MaxListedNames = 8;

    /// <summary>Maximum edit distance of a similar name. Lower if the wrong name is short: a third of its length, but at least 1.</summary>
    private const int MaxEditDistance = 3;

    /// <summary>
    /// Returns the end of an error message, which suggests the most similar name. If none is similar, it lists all names, unless there are too many.
    /// </summary>
    public static string FormatSuggestion(string wrong, IReadOnlyCollection<string> known)
    {
        if (FindNearest(wrong, known) is { } nearest)
            return $"; did you mean {nearest}?";
        return known.Count is > 0 and <= MaxListedNames ? $"; available are {string.Join(", ", known)}" : "";
    }

    /// <summary>Returns the most similar name, null if none is similar enough.</summary>
    public static string? FindNearest(string wrong, IEnumerable<string> known)
    {
        var nearest = known.MinBy(name => GetEditDistance(wrong, name));
        return nearest != null && GetEditDistance(wrong, nearest) <= Math.Clamp(wrong.Length / 3, 1, MaxEditDistance) ? nearest : null;
    }

    /// <summary>Returns the edit distance: how many letters to add, drop, replace or swap with their neighbour. Ignores case.</summary>
    private static int GetEditDistance(string a, string b)
    {
        (a, b) = (a.ToLowerInvariant(), b.ToLowerInvariant());
        var changes = new int[a.Length + 1, b.Length + 1];
        for (var i = 0; i <= a.Length; i++)
        {
            for (var j = 0; j <= b.Length; j++)
            {
                if (i == 0 || j == 0)
                {
                    changes[i, j] = i + j;
                    continue;
                }
                var replaced = changes[i - 1, j - 1] + (a[i - 1] == b[j - 1] ? 0 : 1);
                changes[i, j] = Math.Min(replaced, Math.Min(changes[i - 1, j], changes[i, j - 1]) + 1);
                if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1])
                    changes[i, j] = Math.Min(changes[i, j], changes[i - 2, j - 2] + 1);
            }
        }
        return changes[a.Length, b.Length];
    }
}
