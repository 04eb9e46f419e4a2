namespace Tovari.Walkthrough;

/// <summary>
/// The clock of the game and of a server in this process. It advances with the frames and not with real time, so that a building is finished after
/// the same number of frames on any machine.
/// </summary>
internal sealed class WalkClock : TimeService.IClock
{
    /// <summary>The time at which every walk begins, so that its result doesn't depend on the real date and time.</summary>
    private static readonly DateTime startTime = new(2026, 10, 5, 6, 0, 0, DateTimeKind.Utc);

    private long elapsedTicks;

    public DateTime UtcNow => startTime.AddTicks(ElapsedTicks);

    /// <summary>Ticks since the start of the walk. The server's thread reads them, too.</summary>
    public long ElapsedTicks => Interlocked.Read(ref elapsedTicks);

    public void Advance(TimeSpan span) => Interlocked.Add(ref elapsedTicks, span.Ticks);

    /// <summary>Adopts the time of another player's game if that is ahead.</summary>
    public void CatchUpTo(long ticks) => Advance(new TimeSpan(Math.Max(0, ticks - ElapsedTicks)));
}
