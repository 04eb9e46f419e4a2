using System.Diagnostics;

namespace Tovari.Bench;

/// <summary>Times an action by its best round, after warming it up.</summary>
public static class Stopwatches
{
    public static double BestMilliseconds(Action action, int rounds = 15, int warmUp = 5)
    {
        for (var i = 0; i < warmUp; i++)
            action();
        var best = double.MaxValue;
        for (var i = 0; i < rounds; i++)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return best;
    }
}
