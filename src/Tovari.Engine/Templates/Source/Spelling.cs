namespace Tovari.Engine;

/// <summary>Finds what an author may have meant by a name that doesn't exist.</summary>
internal static class Spelling
{
    /// <summary>The end of a message: the nearest name as a question, or nothing when none is near.</summary>
    public static string Suggest(string wrong, IEnumerable<string> known)
    {
        var nearest = known.Select(name => (Name: name, Changes: CountChanges(wrong, name))).OrderBy(n => n.Changes).FirstOrDefault();
        return nearest.Name != null && nearest.Changes <= Math.Max(1, wrong.Length / 3) ? $"; did you mean {nearest.Name}?" : "";
    }

    /// <summary>Letters to add, drop, replace or swap with their neighbour until both are the same, whatever their case.</summary>
    private static int CountChanges(string a, string b)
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
