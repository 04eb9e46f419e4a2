/*
 * Puts consecutive seeds into the roam lines of a walk's text, plays each resulting walk with its
 * own picture folder, and throws at the end if any failed.
 */
using System.Text.RegularExpressions;

namespace Tovari.Walkthrough;

/// <summary>Plays a walk once for each seed of its random player, and continues after a fault.</summary>
internal sealed partial class SeedRunner(int first, int count)
{
    public const string Option = "--seeds";

    public void Play(string file, string pictureFolder, TemporaryData data)
    {
        var (text, faults) = (File.ReadAllText(file), 0);
        for (var seed = first; seed < first + count; seed++)
        {
            // Without the braces, seed 7 would give "$17", which doesn't refer to group 1.
            var walk = Walk.Parse(RoamStepPattern().Replace(text, $"${{1}}{seed}"), file);
            if (!Program.Try(() => StepReducer.Play(walk, Path.Combine(pictureFolder, seed.ToString()), isWatched: false, data)))
                faults++;
            data.Clear();
        }
        if (faults > 0)
            throw new WalkException($"{faults} of {count} seeds caused a fault");
    }

    /// <summary>
    /// Multiline lets ^ match at each line start, so all roam lines get the same seed.
    /// </summary>
    [GeneratedRegex(@"^(\s*roam\s+)\d+", RegexOptions.Multiline)]
    private static partial Regex RoamStepPattern();
}
