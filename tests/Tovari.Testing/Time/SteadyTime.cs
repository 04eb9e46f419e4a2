using System.Diagnostics;

namespace Tovari;

/// <summary>
/// A clock that stands still while its program does. By any other one a line is dead, and rightly so, when the machine has taken the
/// processor away from both of its ends for long enough.
/// </summary>
public sealed class SteadyTime : TimeProvider
{
    /// <summary>Whoever has a line looks at the clock many times a second.</summary>
    private static readonly long LongestMoment = Stopwatch.Frequency / 4;

    private readonly Lock gate = new();
    private readonly DateTimeOffset start = DateTimeOffset.UtcNow;
    private long last = Stopwatch.GetTimestamp();
    private long passed;

    public override long GetTimestamp()
    {
        lock (gate)
        {
            var now = Stopwatch.GetTimestamp();
            passed += Math.Clamp(now - last, 0, LongestMoment);
            last = now;
            return passed;
        }
    }

    public override DateTimeOffset GetUtcNow() => start + GetElapsedTime(0);
}
