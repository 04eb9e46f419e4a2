using System.Runtime;

namespace Tovari.Bench;

/// <summary>
/// Times an action by its best round, in processor time of its thread. The run-time compiler improves code that runs often, in its own time, so the
/// rounds go on until it has compiled nothing more for a while, and none has been clearly better.
/// </summary>
public static class Stopwatches
{
    /// <summary>Milliseconds of processor time: on a busy machine the compiler waits for its turn as long as this thread does.</summary>
    private static readonly double Patience = Program.IsBrief ? 1 : 500;

    /// <summary>Long rounds would end before the compiler had its turn on a busy machine.</summary>
    private static readonly int LeastRounds = Program.IsBrief ? 1 : 20;

    /// <param name="before">Runs ahead of each round and isn't timed.</param>
    public static double BestMilliseconds(Action action, Action? before = null)
    {
        var best = double.MaxValue;
        var compiled = 0L;
        for (var (round, improved) = (0, CpuClock.Milliseconds); round < LeastRounds || CpuClock.Milliseconds - improved < Patience; round++)
        {
            before?.Invoke();
            var start = CpuClock.Milliseconds;
            action();
            var time = CpuClock.Milliseconds - start;
            if (time < best * 0.98 || !Program.IsBrief && JitInfo.GetCompiledMethodCount() != compiled)
                improved = CpuClock.Milliseconds;
            compiled = JitInfo.GetCompiledMethodCount();
            best = Math.Min(best, time);
        }
        return best;
    }
}
