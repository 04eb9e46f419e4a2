/*
 * Turns the start, length and cycle in a quest's master into a schedule.
 */
namespace Tovari;

public static partial class QuestExtensions
{
    public static Schedule GetSchedule(QuestMaster master)
    {
        var start = DateTime.FromBinary(master.StartDate);
        // A one-argument TimeSpan counts ticks of 100 ns: 36,000,000,000 make one hour.
        var duration = new TimeSpan(master.Duration);
        // A cycle wins over a duration; with neither, the quest has a start but no end.
        if (master.CycleDurationTicks > 0)
            return new CyclicSchedule(start, master.CycleDurationTicks, duration);
        return master.Duration != 0 ? new OneTimeSchedule(start, duration) : new PermanentSchedule(start);
    }

    /// <summary>Whether this is a daily quest of these days.</summary>
    public static bool IsCyclicScheduleActive(QuestMaster master) =>
        master.CycleDurationTicks > 0 && CyclicSchedule.IsActive(DateTime.FromBinary(master.StartDate), master.Duration, TimeService.UtcNow);
}
