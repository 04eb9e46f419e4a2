/*
 * Makes a quest available for one period, with the start included and the end excluded.
 */
namespace Tovari;

public class OneTimeSchedule(DateTime startDate, TimeSpan duration) : Schedule
{
    private readonly DateTime finalEndTime = startDate + duration;

    public override bool IsActive() => TimeService.CommandTime is var now && startDate <= now && now < finalEndTime;

    public override int GetUniqueId() => 0;

    /// <summary>
    /// Turns negative once the end has passed, as nothing clamps it.
    /// </summary>
    public override TimeSpan GetRemainingTime() => finalEndTime - TimeService.CommandTime;

    public override DateTime GetExpirationDate() => finalEndTime;
}
