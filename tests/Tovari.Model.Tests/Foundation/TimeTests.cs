/*
 * Checks the adjustable clock, the command time, the start of the day, the formatting of durations
 * and the date periods. A period has an inclusive start and an exclusive end, and a missing end
 * means no limit on that side. The period tests write days of May 2026 as "start-end" and turn
 * them into objects with Term.
 */
namespace Tovari;

public class TimeTests
{
    private static readonly DateTime Noon = new(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    [Fact]
    public void The_clock_keeps_its_first_adjustment_and_detects_a_changed_device_clock()
    {
        var device = Noon;
        var clock = new AdjustableClock(() => device);
        Assert.Equal(Noon, clock.UtcNow);

        clock.Adjust(Noon.AddMinutes(2));
        // This differs from the adjusted clock by exactly five minutes, which is still accepted
        // but changes nothing.
        clock.Adjust(Noon.AddMinutes(7));
        Assert.Equal(Noon.AddMinutes(2), clock.UtcNow);

        // The clock now shows 11:56:59, which is five minutes and one second behind the 12:02
        // passed below, so Adjust throws.
        device = Noon.AddMinutes(-5).AddSeconds(-1);
        var error = Assert.Throws<VokCommonException>(() => clock.Adjust(Noon.AddMinutes(2)));
        Assert.True(error.IsLogout);
        Assert.Equal("時刻の同期ズレが発生しています。", error.Message);
    }

    [Fact]
    public void RunAt_changes_the_command_time_only_during_the_call()
    {
        SessionState.Use(null);
        TimeService.RunWithCommandTime(Noon, static () => Assert.Equal(Noon, TimeService.CommandTime));
        Assert.Equal(default, SessionState.Current.CommandTime);
    }

    /// <summary>
    /// Midnight at +5:30 is 18:30 UTC and becomes 19:00; at −3:30 it is 03:30 UTC and becomes
    /// 04:00. Both go up to the next full hour.
    /// </summary>
    [Theory]
    [InlineData(9, 0, "2026-04-30 18:00", "2026-04-30 15:00")]
    [InlineData(5, 30, "2026-05-01 10:00", "2026-04-30 19:00")]
    [InlineData(-3, -30, "2026-05-01 10:00", "2026-05-01 04:00")]
    public void The_start_of_the_day_is_rounded_to_a_full_UTC_hour(int hours, int minutes, string utcNow, string expected)
    {
        var zone = TimeZoneInfo.CreateCustomTimeZone("test", new TimeSpan(hours, minutes, 0), "test", "test");
        var today = TimeService.GetUtcToday(DateTime.SpecifyKind(DateTime.Parse(utcNow), DateTimeKind.Utc), zone);
        Assert.Equal(DateTime.Parse(expected), today);
    }

    /// <summary>
    /// Days in parentheses disappear when they are zero. Without a day part, whole days are
    /// dropped, not added to the hours: 1 day and 1 hour gives 01:00.
    /// </summary>
    [Theory]
    [InlineData("1.02:03:04.005", "(d.)hh:mm:ss", "1.02:03:04")]
    [InlineData("02:03:00", "(d.)hh:mm:ss", "02:03:00")]
    [InlineData("1.01:00:00", "hh:mm", "01:00")]
    [InlineData("00:00:07.050", "ss fff", "07 050")]
    public void Durations_are_formatted_by_the_given_pattern(string duration, string format, string expected)
        => Assert.Equal(expected, TimeSpan.Parse(duration).ToStringFormat(format));

    /// <summary>
    /// Periods may be given in any order. A gap is measured from the latest end so far: in "1-20
    /// 5-10 15-25", day 15 follows the 10 of its neighbour but is covered by the 20 of the first
    /// period.
    /// </summary>
    [Theory]
    [InlineData("1-10 10-20", true, true)]
    [InlineData("1-11 10-20", false, true)]
    [InlineData("10-20 1-9", true, false)]
    [InlineData("1-20 5-10 15-25", false, true)]
    [InlineData("1- 5-9", false, true)]
    [InlineData("1-10 5- 20-", false, true)]
    [InlineData("-5 7-9", true, false)]
    public void Periods_are_checked_for_overlaps_and_gaps(string days, bool separate, bool continuous)
    {
        var terms = days.Split(' ').Select(Term).ToList();
        Assert.Equal(separate, Record.Exception(() => terms.CheckOverlap()) == null);
        Assert.Equal(continuous, Record.Exception(() => terms.CheckContinuity()) == null);
    }

    [Fact]
    public void A_period_includes_its_start_but_not_its_end()
    {
        var term = Term("3-5");
        Assert.Equal([false, true, true, false], new[] { 2, 3, 4, 5 }.Select(d => term.IsEnable(new DateTime(2026, 5, d))));
        Assert.False(Term("3-3").IsValid());
        // A period without start and end includes even the smallest date.
        Assert.True(Term("-").IsEnable(DateTime.MinValue));
    }

    [Theory]
    [InlineData("2026/5/1 10:00,2026/5/2 0:00", false, "'05/01/2026 10:00:00 - 05/02/2026 00:00:00'")]
    [InlineData(",2026/5/2 0:00", true, "' - 05/02/2026 00:00:00'")]
    [InlineData("2026/5/1 10:00,", false, "events.csv 1行目 終了日が空です")]
    [InlineData("2026/5/1 10:00,2026/5/1 10:00", false, "events.csv 1行目 開始日が終了日以降になっています")]
    public void A_period_is_read_from_a_table(string cells, bool isPermitNull, string expected)
    {
        // The header row isn't counted, so the first data row is row 1 in the messages.
        var line = new CSVReader("events.csv", "StartDate,EndDate\n" + cells, false).Lines[0];
        string result;
        try
        {
            result = DateTerm.CreateFromCsv(line, isPermitNull).ToString();
        }
        catch (Exception error)
        {
            result = error.Message;
        }
        Assert.Equal(expected, result);
    }

    /// <summary>
    /// Needs a dash, since Split must give two parts: "1-" becomes a start without an end, and "-"
    /// has neither.
    /// </summary>
    private static DateTerm Term(string days)
    {
        var ends = days.Split('-').Select(d => d.Length == 0 ? (DateTime?)null : new DateTime(2026, 5, int.Parse(d))).ToArray();
        return new DateTerm(ends[0], ends[1]);
    }
}
