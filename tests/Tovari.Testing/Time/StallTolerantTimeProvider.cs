using System.Diagnostics;

namespace Tovari;

/// <summary>
/// A clock that doesn't count longer periods in which the program got no processor. With a normal clock, connections would time out
/// on a busy machine.
/// </summary>
public sealed class StallTolerantTimeProvider : TimeProvider
{
    /// <summary>The longest period that counts. A program with a connection reads the clock many times per second.</summary>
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
