namespace Tovari.Walkthrough;

/// <summary>Leaves out steps of a random player for as long as they still lead to his fault. Nobody would look for it in hundreds of them.</summary>
/// <param name="leadsThere">Does such steps, and tells whether they end with that fault.</param>
internal sealed class ShortestWay(Predicate<List<string>> leadsThere)
{
    /// <summary>With which each of his actions begins.</summary>
    private const string FirstOfAction = "luck ";

    /// <summary>Who plays many walks must hear of this one some time. That of the processor: a busy machine finds as much.</summary>
    private static readonly TimeSpan LongestSearch = TimeSpan.FromMinutes(2);

    /// <summary>What they say holds for all that follows.</summary>
    private static readonly string[] lasting = ["hand ", "speed ", "window "];

    private readonly TimeSpan start = Environment.CpuUsage.TotalTime;

    private bool IsOver => Environment.CpuUsage.TotalTime - start > LongestSearch;

    /// <summary>Plays the walk. Of a fault with which a random player ends, it also tells the shortest way there.</summary>
    public static void Play(Walk walk, string pictures, bool isWatched, TemporaryData data)
    {
        try
        {
            Program.Run(walk, pictures, isWatched, Console.Out);
        }
        catch (WalkException error) when (data.IsTemporary && error.InnerException is StepException { Way: { } way } fault)
        {
            var before = walk.Steps.TakeWhile(static step => !step.IsRoam).Select(static step => step.Text).ToList();
            // The picture of the fault stays as it is.
            var otherPictures = Directory.CreateTempSubdirectory("tovari-walk");
            var shortest = new ShortestWay(steps =>
            {
                data.Clear();
                try
                {
                    Program.Run(Walk.Parse(string.Join('\n', [.. before, .. steps]), walk.File), otherPictures.FullName, isWatched: false, TextWriter.Null);
                    return false;
                }
                catch (WalkException again)
                {
                    return (again.InnerException as StepException)?.Fault == fault.Fault;
                }
            }).Find(way);
            otherPictures.Delete(recursive: true);
            throw new WalkException(error.Message + (shortest == null
                ? "\n  The steps alone don't lead there again"
                : $"\n  The shortest way there, after the lines before it:\n    {string.Join("\n    ", shortest)}"));
        }
    }

    /// <returns>Null when even all of them don't lead there again, or there is no time to find out.</returns>
    public List<string>? Find(IReadOnlyList<string> steps)
    {
        // Half an action mostly leads elsewhere, so that whole ones go first.
        if (FindEnd(Split(steps)) is not { } actions)
            return null;
        return Join(Shorten(Join(Shorten(actions)).ConvertAll(static step => new List<string> { step })));
    }

    /// <summary>Into his actions.</summary>
    private static List<List<string>> Split(IReadOnlyList<string> steps)
    {
        var actions = new List<List<string>>();
        foreach (var step in steps)
        {
            if (actions.Count == 0 || step.StartsWith(FirstOfAction, StringComparison.Ordinal))
                actions.Add([]);
            actions[^1].Add(step);
        }
        return actions;
    }

    private static List<string> Join(IEnumerable<List<string>> parts) => [.. parts.SelectMany(static part => part)];

    /// <summary>The last actions are often enough.</summary>
    private List<List<string>>? FindEnd(List<List<string>> actions)
    {
        for (var count = 1; !IsOver; count *= 4)
        {
            var before = Join(actions.SkipLast(count));
            var kept = lasting.Select(word => before.FindLast(line => line.StartsWith(word, StringComparison.Ordinal))).OfType<string>();
            List<List<string>> end = [[.. kept], .. actions.TakeLast(count)];
            if (leadsThere(Join(end)))
                return end;
            if (count >= actions.Count)
                break;
        }
        return null;
    }

    private List<List<string>> Shorten(List<List<string>> parts)
    {
        for (var size = parts.Count / 2; size > 0; size /= 2)
        {
            for (var i = 0; i < parts.Count && !IsOver;)
            {
                List<List<string>> shorter = [.. parts[..i], .. parts.Skip(i + size)];
                if (leadsThere(Join(shorter)))
                    parts = shorter;
                else
                    i += size;
            }
        }
        return parts;
    }
}
