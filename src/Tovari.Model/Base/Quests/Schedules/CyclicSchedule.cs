namespace Tovari;

/// <summary>A schedule whose periods follow each other without a pause, until the final end if there is one.</summary>
public class CyclicSchedule(DateTime startDate, TimeSpan cycleDuration, TimeSpan duration) : Schedule
{
    private readonly DateTime finalEndTime = duration > TimeSpan.Zero ? startDate + duration : DateTime.MaxValue;

    public CyclicSchedule(DateTime startDate, long cycleDurationTicks, TimeSpan duration)
        : this(startDate, new TimeSpan(cycleDurationTicks), duration)
    {
    }

    /// <summary>Returns whether the time is between the first start and the final end.</summary>
    /// <param name="durationTicks">Time from the first start to the final end; 0 for no end.</param>
    public static bool IsActive(DateTime startDate, long durationTicks, DateTime utcNow) =>
        utcNow >= startDate && (durationTicks <= 0 || utcNow < startDate.AddTicks(durationTicks));

    public override bool IsActive() => TimeService.CommandTime >= startDate && GetRemainingTime() > TimeSpan.Zero;

    public override int GetUniqueId() => (int)((TimeService.CommandTime - startDate).Ticks / cycleDuration.Ticks);

    public override TimeSpan GetRemainingTime() => GetExpirationDate() - TimeService.CommandTime;

    public override DateTime GetExpirationDate()
    {
        var now = TimeService.CommandTime;
        var end = now.AddTicks(cycleDuration.Ticks - ((now - startDate).Ticks % cycleDuration.Ticks));
        return end > finalEndTime ? finalEndTime : end;
    }
}
