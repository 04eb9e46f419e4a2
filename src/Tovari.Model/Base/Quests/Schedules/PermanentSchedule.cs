/*
 * Keeps a quest available from its start onwards, without an end.
 */
namespace Tovari;

public class PermanentSchedule(DateTime startDate) : Schedule
{
    public override bool IsPermanent() => true;

    public override bool IsActive() => TimeService.CommandTime >= startDate;

    public override int GetUniqueId() => 0;

    /// <summary>
    /// Zero even while active, so it can't tell whether the quest is over.
    /// </summary>
    public override TimeSpan GetRemainingTime() => TimeSpan.Zero;

    public override DateTime GetExpirationDate() => TimeService.CommandTime;
}
