/*
 * Checks when a quest is active, which period it is in and when that period expires. Each case
 * sets the clock to a given time, derives the schedule from a quest that starts at Start and
 * compares the three results.
 */
using System.Globalization;

namespace Tovari;

[Collection("Shared state")]
public class QuestScheduleTests
{
    /// <summary>
    /// Not midnight, so that a period tied to the calendar day would be noticed.
    /// </summary>
    private static readonly DateTime Start = new(2017, 1, 1, 5, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// Periods are counted from 0. On January 3 at 04:59:59, not quite 2 days have passed, so it is
    /// period 1; a second later period 2 begins. A start belongs to its period, an end doesn't.
    /// </summary>
    [Theory]
    // Daily without an end: each period begins at the time of day of the start date.
    [InlineData(1.0, 0.0, "2017-01-03 04:59:59", true, 1, "2017-01-03 05:00:00")]
    [InlineData(1.0, 0.0, "2017-01-03 05:00:00", true, 2, "2017-01-04 05:00:00")]
    [InlineData(1.0, 0.0, "2017-01-01 04:59:59", false, 0, null)]
    // The end of the quest cuts the last period short.
    [InlineData(1.0, 2.5, "2017-01-03 06:00:00", true, 2, "2017-01-03 17:00:00")]
    [InlineData(1.0, 2.5, "2017-01-03 17:00:00", false, 2, "2017-01-03 17:00:00")]
    // A single period
    [InlineData(0.0, 2.0, "2017-01-01 05:00:00", true, 0, "2017-01-03 05:00:00")]
    [InlineData(0.0, 2.0, "2017-01-03 05:00:00", false, 0, "2017-01-03 05:00:00")]
    [InlineData(0.0, -1.0, "2017-01-01 05:00:00", false, 0, "2016-12-31 05:00:00")]
    // Permanent: active from the start date on
    [InlineData(0.0, 0.0, "2030-01-01 00:00:00", true, 0, "2030-01-01 00:00:00")]
    public void Quest_periods_follow_from_start_date_duration_and_cycle(
        double cycleDays, double days, string now, bool isActive, int period, string? expiration)
    {
        using var clock = new TestClock(Parse(now));
        var schedule = QuestExtensions.GetSchedule(Create(TimeSpan.FromDays(cycleDays), TimeSpan.FromDays(days)));
        Assert.Equal((isActive, period), (schedule.IsActive(), schedule.GetUniqueId()));
        // Cases with null leave the expiration open, as before the start of the quest.
        if (expiration != null)
            Assert.Equal(Parse(expiration), schedule.GetExpirationDate());
    }

    /// <summary>
    /// A cycle or duration of zero ticks means that there is none.
    /// </summary>
    private static QuestMaster Create(TimeSpan cycle, TimeSpan duration)
        => SampleTable.Create(builder => QuestMaster.CreateQuestMaster(
            builder, startDate: Start.ToBinary(), duration: duration.Ticks, cycleDurationTicks: cycle.Ticks));

    /// <summary>
    /// Reads the text as UTC and keeps it so. AssumeUniversal alone would convert the result to
    /// local time.
    /// </summary>
    private static DateTime Parse(string time) =>
        DateTime.Parse(time, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal);
}
