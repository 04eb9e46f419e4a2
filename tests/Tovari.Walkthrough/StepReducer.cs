namespace Tovari.Walkthrough;

/// <summary>
/// Reduces the steps of a random player to a few that still cause the same fault, because its cause is hard to find among hundreds of steps.
/// </summary>
/// <param name="causesFault">Runs the steps and returns whether they cause the same fault.</param>
internal sealed class StepReducer(Predicate<List<string>> causesFault)
{
    /// <summary>The beginning of the first step of each action.</summary>
    private const string ActionStartPrefix = "luck ";

    /// <summary>
    /// Limit of the search, because other walks may be waiting. In processor time, so that the search gets equally far on a busy machine.
    /// </summary>
    private static readonly TimeSpan MaxSearchTime = TimeSpan.FromMinutes(2);

    /// <summary>Beginnings of steps with a lasting effect. <see cref="FindLastActions"/> keeps the last earlier step of each kind.</summary>
    private static readonly string[] lastingStepPrefixes = ["hand ", "speed ", "window "];

    private readonly TimeSpan start = Environment.CpuUsage.TotalTime;

    private bool IsTimeUp => Environment.CpuUsage.TotalTime - start > MaxSearchTime;

    /// <summary>
    /// Plays the walk. If a step of its random player fails and the data folder is temporary, also looks for a short list of steps that causes the
    /// fault, and adds it to the message.
    /// </summary>
    public static void Play(Walk walk, string pictureFolder, bool isWatched, TemporaryData data)
    {
        try
        {
            Program.Run(walk, pictureFolder, isWatched, Console.Out);
        }
        catch (WalkException error) when (data.UsesTemporaryFolder && error.InnerException is StepException { StepsToFault: { } stepsToFault } fault)
        {
            var before = walk.Steps.TakeWhile(static step => !step.IsRoam).Select(static step => step.Text).ToList();
            // In another folder, so that the picture of the fault isn't overwritten.
            var otherPictures = Directory.CreateTempSubdirectory("tovari-walk");
            var shortest = new StepReducer(steps =>
            {
                data.Clear();
                try
                {
                    Program.Run(Walk.Parse(string.Join('\n', [.. before, .. steps]), walk.File), otherPictures.FullName, isWatched: false, TextWriter.Null);
                    return false;
                }
                catch (WalkException otherError)
                {
                    return (otherError.InnerException as StepException)?.FaultDescription == fault.FaultDescription;
                }
            }).FindFewestSteps(stepsToFault);
            otherPictures.Delete(recursive: true);
            throw new WalkException(error.Message + (shortest == null
                ? "\n  The same steps don't cause the fault again"
                : $"\n  To reproduce the fault, replace the step \"roam\" with these steps:\n    {string.Join("\n    ", shortest)}"));
        }
    }

    /// <returns>The remaining steps; null if the fault hasn't occurred again in any run.</returns>
    public List<string>? FindFewestSteps(IReadOnlyList<string> steps)
    {
        // First leaves out whole actions and then single steps, because an incomplete action often has a different effect.
        if (FindLastActions(SplitIntoActions(steps)) is not { } actions)
            return null;
        return Flatten(RemoveUnneeded(Flatten(RemoveUnneeded(actions)).ConvertAll(static step => new List<string> { step })));
    }

    private static List<List<string>> SplitIntoActions(IReadOnlyList<string> steps)
    {
        var actions = new List<List<string>>();
        foreach (var step in steps)
        {
            if (actions.Count == 0 || step.StartsWith(ActionStartPrefix, StringComparison.Ordinal))
                actions.Add([]);
            actions[^1].Add(step);
        }
        return actions;
    }

    private static List<string> Flatten(IEnumerable<List<string>> parts) => [.. parts.SelectMany(static part => part)];

    /// <summary>Looks for a small number of last actions that are enough to cause the fault.</summary>
    private List<List<string>>? FindLastActions(List<List<string>> actions)
    {
        for (var count = 1; !IsTimeUp; count *= 4)
        {
            var before = Flatten(actions.SkipLast(count));
            var kept = lastingStepPrefixes.Select(word => before.FindLast(line => line.StartsWith(word, StringComparison.Ordinal))).OfType<string>();
            List<List<string>> end = [[.. kept], .. actions.TakeLast(count)];
            if (causesFault(Flatten(end)))
                return end;
            if (count >= actions.Count)
                break;
        }
        return null;
    }

    /// <summary>Leaves out blocks of parts without which the fault still occurs: first large blocks, finally single parts.</summary>
    private List<List<string>> RemoveUnneeded(List<List<string>> parts)
    {
        for (var size = parts.Count / 2; size > 0; size /= 2)
        {
            for (var i = 0; i < parts.Count && !IsTimeUp;)
            {
                List<List<string>> shorter = [.. parts[..i], .. parts.Skip(i + size)];
                if (causesFault(Flatten(shorter)))
                    parts = shorter;
                else
                    i += size;
            }
        }
        return parts;
    }
}
