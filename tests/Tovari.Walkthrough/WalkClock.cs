namespace Tovari.Walkthrough;

/// <summary>
/// The time of day of a walk, for its games and their server. Only frames move it on: a castle is finished after as many of them
/// on any machine, and nobody waits for the real time that it takes.
/// </summary>
internal sealed class WalkClock : TimeService.IClock
{
    /// <summary>Each walk begins on the same morning, so what depends on hours or days goes the same way whenever it is walked.</summary>
    private static readonly DateTime morning = new(2026, 10, 5, 1, 0, 0, DateTimeKind.Utc);

    private long passed;

    public DateTime UtcNow => morning.AddTicks(Ticks);

    /// <summary>Those that have passed. The server's thread asks, too.</summary>
    public long Ticks => Interlocked.Read(ref passed);

    public void Move(TimeSpan span) => Interlocked.Add(ref passed, span.Ticks);

    /// <summary>Takes over the clock of another player's game if that is ahead.</summary>
    public void CatchUp(long ticks) => Move(new TimeSpan(Math.Max(0, ticks - Ticks)));
}
