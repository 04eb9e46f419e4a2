using System.Runtime;

namespace Tovari.Bench;

/// <summary>
/// Measures the processor time of the fastest round of an action. .NET optimizes frequently used code in the background, so the rounds
/// continue until it has compiled nothing for a while and no round has been clearly faster.
/// </summary>
public static class BenchTimer
{
    /// <summary>
    /// The measurement ends after this time without newly compiled code or a clearly faster round. In milliseconds of processor time, because a busy
    /// machine delays the compiler as well.
    /// </summary>
    private static readonly double MaxTimeWithoutChange = Program.IsBrief ? 1 : 500;

    /// <summary>Without a minimum, the measurement of a slow action could end before the compiler has optimized it.</summary>
    private static readonly int MinRounds = Program.IsBrief ? 1 : 20;

    /// <param name="before">Called before each round and not measured.</param>
    public static double MeasureBestMilliseconds(Action action, Action? before = null)
    {
        var best = double.MaxValue;
        var compiledMethodCount = 0L;
        for (var (round, timeOfLastChange) = (0, CpuClock.ThreadMilliseconds); round < MinRounds || CpuClock.ThreadMilliseconds - timeOfLastChange < MaxTimeWithoutChange; round++)
        {
            before?.Invoke();
            var start = CpuClock.ThreadMilliseconds;
            action();
            var time = CpuClock.ThreadMilliseconds - start;
            if (time < best * 0.98 || !Program.IsBrief && JitInfo.GetCompiledMethodCount() != compiledMethodCount)
                timeOfLastChange = CpuClock.ThreadMilliseconds;
            compiledMethodCount = JitInfo.GetCompiledMethodCount();
            best = Math.Min(best, time);
        }
        return best;
    }
}
