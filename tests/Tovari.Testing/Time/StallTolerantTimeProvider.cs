using System.Diagnostics;

namespace Tovari;

/// <summary>
/// A clock that counts at most a quarter of a second between two readings. With a normal clock, connections would time out if a busy machine gives
/// the program no processor time for a while.
/// </summary>
public sealed class StallTolerantTimeProvider : TimeProvider
{
    /// <summary>Maximum time that passes between two readings. A program with a connection reads the clock many times per second.</summary>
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
