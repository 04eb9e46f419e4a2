using System.Diagnostics;

namespace Tovari.Bench;

/// <summary>
/// Times an action by its best round. The run-time compiler improves code that runs often, in its own time, so the
/// rounds go on until none has been clearly better for a while.
/// </summary>
public static class Stopwatches
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(0.5);

    /// <param name="before">Runs ahead of each round and isn't timed.</param>
    public static double BestMilliseconds(Action action, Action? before = null)
    {
        var best = double.MaxValue;
        for (var improved = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(improved) < Patience;)
        {
            before?.Invoke();
            var start = Stopwatch.GetTimestamp();
            action();
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            if (time < best * 0.98)
                improved = Stopwatch.GetTimestamp();
            best = Math.Min(best, time);
        }
        return best;
    }
}
