namespace Tovari.Walkthrough;

/// <summary>Another clock, moved on.</summary>
/// <param name="clock">Null for the device's.</param>
internal sealed class LaterClock(TimeService.IClock? clock, TimeSpan span) : TimeService.IClock
{
    /// <summary>How far each walk is from the real time. It begins on the same morning, so what depends on hours or days goes the same way whenever it is walked.</summary>
    public static readonly TimeSpan Start = new DateTime(2026, 10, 5, 1, 0, 0, DateTimeKind.Utc) - DateTime.UtcNow;

    public DateTime UtcNow => (clock?.UtcNow ?? DateTime.UtcNow) + span;
}
