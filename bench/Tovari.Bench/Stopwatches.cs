using System.Diagnostics;

namespace Tovari.Bench;

/// <summary>
/// Times an action by its best round, in processor time of its thread. The run-time compiler improves code that runs often, in its own time, so the
/// rounds go on until none has been clearly better for a while.
/// </summary>
public static class Stopwatches
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(Program.IsBrief ? 0.001 : 0.5);

    /// <summary>Long rounds would end before the compiler had its turn on a busy machine.</summary>
    private static readonly int LeastRounds = Program.IsBrief ? 1 : 20;

    /// <param name="before">Runs ahead of each round and isn't timed.</param>
    public static double BestMilliseconds(Action action, Action? before = null)
    {
        var best = double.MaxValue;
        for (var (round, improved) = (0, Stopwatch.GetTimestamp()); round < LeastRounds || Stopwatch.GetElapsedTime(improved) < Patience; round++)
        {
            before?.Invoke();
            var start = CpuClock.Milliseconds;
            action();
            var time = CpuClock.Milliseconds - start;
            if (time < best * 0.98)
                improved = Stopwatch.GetTimestamp();
            best = Math.Min(best, time);
        }
        return best;
    }
}
