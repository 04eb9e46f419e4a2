using System.Diagnostics;

namespace Tovari;

/// <summary>
/// A clock that counts at most a quarter of a second between two readings. With a normal clock, connections would time out if a busy machine gives
/// the program no processor time for a while.
/// </summary>
public sealed class StallTolerantTimeProvider : TimeProvider
{
    /// <summary>Maximum time counted between two readings. A program with a connection reads the clock many times per second.</summary>
    private static readonly long MaxTicksPerReading = Stopwatch.Frequency / 4;

    private readonly Lock updateLock = new();
    private readonly DateTimeOffset start = DateTimeOffset.UtcNow;
    private long lastTimestamp = Stopwatch.GetTimestamp();
    private long countedTicks;

    public override long GetTimestamp()
    {
        lock (updateLock)
        {
            var now = Stopwatch.GetTimestamp();
            countedTicks += Math.Clamp(now - lastTimestamp, 0, MaxTicksPerReading);
            lastTimestamp = now;
            return countedTicks;
        }
    }

    public override DateTimeOffset GetUtcNow() => start + GetElapsedTime(0);
}
