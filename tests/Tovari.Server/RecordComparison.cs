using System.Collections;
using System.Reflection;

namespace Tovari.Server;

/// <summary>Finds the first difference between two records of the same player. Compares only serialized data.</summary>
public static class RecordComparison
{
    /// <summary>Nesting depth up to which the content of objects is compared.</summary>
    private const int MaxDepth = 12;

    /// <param name="expected">A serialized record, like <paramref name="actual"/>.</param>
    /// <returns>A description of the difference; null if none was found.</returns>
    public static string? FindDifference(byte[] expected, byte[] actual)
    {
        string? difference = null;
        // Mines compute their content when it is read, so read both records at the same simulated time.
        var (clock, moment) = (TimeService.Clock, new FixedClock(TimeService.UtcNow.AddMinutes(1)));
        TimeService.Clock = moment;
        try
        {
            TimeService.RunWithCommandTime(moment.UtcNow, () =>
            {
                var (one, other) = (SerializeUtils.GetObject<Player>(expected)!, SerializeUtils.GetObject<Player>(actual)!);
                var playTime = Math.Max(GetPlayTime(one), GetPlayTime(other));
                (expected, actual) = (RemoveAllowedDifferences(one, playTime), RemoveAllowedDifferences(other, playTime));
                if (!expected.AsSpan().SequenceEqual(actual))
                    difference = Find(SerializeUtils.GetObject<Player>(expected), SerializeUtils.GetObject<Player>(actual), nameof(Player), []);
            });
        }
        finally
        {
            TimeService.Clock = clock;
        }
        return difference;
    }

    /// <summary>Removes differences that are allowed between client and server.</summary>
    private static byte[] RemoveAllowedDifferences(Player copy, int playTime)
    {
        // Client and server measure the play time separately. Raise both records to the same play time before removing it: otherwise a quest could be
        // complete in only one of them.
        copy.QuestData.UpdateWithCount(QuestConditionType.PlayTime, playTime - GetPlayTime(copy), []);
        copy.QuestData.ResetCount(QuestConditionType.PlayTime, []);
        // Only the client has buildings that the player has placed but not bought yet.
        copy.Field.MapElements.RemoveAll(static element => element.IsAwaitingPurchase());
        // Reading the amount adds the resources that the mine has produced so far.
        foreach (var mine in copy.Field.MapElements.OfType<ResourceProduceBuilding>())
            _ = mine.StoredResource.Amount;
        // Ignores the content of each storage: it is a share of the player's resources, and its rounding depends on the order of the storages.
        foreach (var share in copy.Field.MapElements.OfType<ResourceStoreBuilding>().SelectMany(static storage => storage.StoredResources))
            share.Clear();
        // Creates the list of stamps if it is missing. It is created on first access, which may have happened on only one side.
        _ = copy.StampDatabase;
        return SerializeUtils.GetByteArray(copy);
    }

    private static int GetPlayTime(Player player) => player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.PlayTime));

    private static string? Find(object? a, object? b, string path, HashSet<object> seen)
    {
        if (a == null || b == null || a.GetType() != b.GetType())
            return a == b ? null : $"{path}: expected {Show(a)} ({a?.GetType().Name}), but found {Show(b)} ({b?.GetType().Name})";
        var type = a.GetType();
        if (type.IsPrimitive || type.IsEnum || a is string or DateTime or TimeSpan or decimal)
            return a.Equals(b) ? null : $"{path}: expected {Show(a)}, but found {Show(b)}";
        if (a is Delegate or Type || !type.IsValueType && !seen.Add(a) || path.Count(static c => c is '.' or '[') > MaxDepth)
            return null;
        // Ignores the order of entries, which depends on earlier insertions and removals.
        if (a is IDictionary map)
            return FindDictionaryDifference(map, (IDictionary)b, path, seen);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(HashSet<>))
            return FindListDifference(Sort((IEnumerable)a), Sort((IEnumerable)b), path, seen);
        if (a is IEnumerable items and (Array or IList))
            return FindListDifference([.. items.Cast<object?>()], [.. ((IEnumerable)b).Cast<object?>()], path, seen);
        for (var part = type; part != null && part != typeof(object); part = part.BaseType)
        {
            foreach (var field in part.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (Find(field.GetValue(a), field.GetValue(b), $"{path}.{field.Name.Trim('<').Split('>')[0]}", seen) is { } difference)
                    return difference;
            }
        }
        return null;
    }

    private static string? FindDictionaryDifference(IDictionary a, IDictionary b, string path, HashSet<object> seen)
        => FindListDifference(Sort(a.Keys), Sort(b.Keys), path + ".Keys", seen)
            ?? a.Keys.Cast<object>().Select(key => Find(a[key], b[key], $"{path}[{key}]", seen)).FirstOrDefault(static difference => difference != null);

    /// <summary>Sorts by text, because not all types are comparable.</summary>
    private static List<object?> Sort(IEnumerable items) => [.. items.Cast<object?>().OrderBy(static item => item?.ToString(), StringComparer.Ordinal)];

    private static string? FindListDifference(List<object?> a, List<object?> b, string path, HashSet<object> seen)
        => a.Count != b.Count
            ? $"{path}: expected {a.Count} entries, but found {b.Count}"
            : Enumerable.Range(0, a.Count).Select(i => Find(a[i], b[i], $"{path}[{i}]", seen)).FirstOrDefault(static difference => difference != null);

    /// <summary>Shows times with fractions of a second, because the difference may be that small.</summary>
    private static string Show(object? value) => value switch { null => "nothing", DateTime time => time.ToString("O"), _ => value.ToString()! };

    private sealed record FixedClock(DateTime UtcNow) : TimeService.IClock;
}
