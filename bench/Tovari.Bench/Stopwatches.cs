using System.Diagnostics;

namespace Tovari.Bench;

/// <summary>Times an action by its best round, after warming it up.</summary>
public static class Stopwatches
{
    /// <param name="before">Runs ahead of each round and isn't timed.</param>
    public static double BestMilliseconds(Action action, int rounds = 15, int warmUp = 5, Action? before = null)
    {
        for (var i = 0; i < warmUp; i++)
        {
            before?.Invoke();
            action();
        }
        var best = double.MaxValue;
        for (var i = 0; i < rounds; i++)
        {
            before?.Invoke();
            var start = Stopwatch.GetTimestamp();
            action();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return best;
    }
}
