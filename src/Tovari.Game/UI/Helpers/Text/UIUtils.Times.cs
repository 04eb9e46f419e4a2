using Tovari.Engine;

namespace Tovari;

/// <summary>The format of a remaining time. 25 hours and 10 minutes are shown as "1日1時間", "25:11" or "1日".</summary>
public enum TimeLabelStyle
{
    Standard,
    Short,
    VeryShort,
}

/// <summary>Formats times and dates.</summary>
public static partial class UIUtils
{
    private const string DayNames = "日月火水木金土";

    // The placeholders are {0} days, {1} hours, {2} minutes and {3} seconds.
    private static readonly string[] formatStringsFull = ["{0}日", "{0}日{1}時間", "{1}時間", "{1}時間{2}分", "{2}分", "{2}分{3}秒", "{3}秒"];
    private static readonly string[] formatStringsSimple = ["{0}日", "{0}日", "{1}時間", "{1}時間", "{2}分", "{2}分", "{3}秒"];

    /// <summary>Adds 999 milliseconds, so that formats without fractions of a second round the time up.</summary>
    public static TimeSpan GetRoundUpTime(TimeSpan span) => span + TimeSpan.FromMilliseconds(999);

    /// <summary>
    /// Formats a time span with its largest unit or its two largest units. Rounds up to whole seconds, so that 0 is shown only when the time is over.
    /// </summary>
    /// <param name="isDaysConvertHours">Whether to show days as hours, such as "25時間10分" instead of "1日1時間".</param>
    public static string ConversionTime(TimeSpan span, string[] formatStrings, bool includeSeconds, bool isDaysConvertHours)
    {
        var time = GetRoundUpTime(span);
        if (time < TimeSpan.FromSeconds(1))
            return "0秒";
        var (days, hours) = isDaysConvertHours ? (0, time.Hours + 24 * time.Days) : (time.Days, time.Hours);
        var format = (days, hours, time.Minutes) switch
        {
            ( >= 1, 0, _) => 0,
            ( >= 1, _, _) => 1,
            (_, >= 1, 0) => 2,
            (_, >= 1, _) => 3,
            (_, _, >= 1) => includeSeconds ? 5 : 4,
            _ => 6,
        };
        return string.Format(formatStrings[format], days, hours, time.Minutes, time.Seconds);
    }

    public static string RemainingTime(
        TimeSpan span, TimeLabelStyle style = TimeLabelStyle.Standard, bool includeSeconds = true, bool isDaysConvertHours = false) => style switch
    {
        TimeLabelStyle.VeryShort => ConversionTimeToVeryShortStyle(span),
        TimeLabelStyle.Short => ConversionTimeToShortStyle(span),
        _ => ConversionTime(span, formatStringsFull, includeSeconds, isDaysConvertHours),
    };

    public static string RemainingTimeLabel(TimeSpan span, bool includeSeconds)
        => "あと" + RemainingTime(span, includeSeconds: includeSeconds);

    /// <summary>Updates the label with the remaining time, but only if the number of seconds has changed.</summary>
    public static void TrySetRemainingTimeLabel(Label label, TimeSpan span, ref int previousSeconds, TimeLabelStyle style, bool includeSeconds)
    {
        var seconds = (int)span.TotalSeconds;
        if (seconds == previousSeconds)
            return;
        label.Text = RemainingTime(span, style, includeSeconds: includeSeconds);
        previousSeconds = seconds;
    }

    /// <summary>Formats hours and minutes after adding one minute, so exactly 25:10 becomes "25:11".</summary>
    public static string ConversionTimeToShortStyle(TimeSpan span)
    {
        var time = GetRoundUpTime(span) + TimeSpan.FromMinutes(1);
        return $"{24 * time.Days + time.Hours:00}:{time.Minutes:00}";
    }

    public static string ConversionTimeToVeryShortStyle(TimeSpan span)
        => span.Days >= 1 ? span.Days + "日"
        : span.Hours >= 1 ? span.Hours + "時間"
        : span.Minutes >= 1 ? span.Minutes + "分"
        : Math.Max(span.Seconds, 0) + "秒";

    public static string SimpleElapsedTime(TimeSpan span) => ConversionTime(span, formatStringsSimple, true, false);

    public static string GetDisplayAccessDate(DateTime accessDate)
    {
        var elapsed = TimeService.UtcNow - accessDate;
        return GetRoundUpTime(elapsed) < TimeSpan.FromMinutes(1) ? "今" : SimpleElapsedTime(elapsed) + "前";
    }

    public static string DateTimeToString(DateTime dateTime) => dateTime.ToString("yyyy/MM/dd HH:mm");

    public static string DateTimeToSimpleString(DateTime dateTime) => dateTime.ToString("MM/dd HH:mm");

    public static string DateTimeToSuperSimpleString(DateTime dateTime) => dateTime.ToString("MM/dd");

    public static string DateTimeToAccurateTime(DateTime dateTime) => dateTime.ToString("M/d HH:mm:ss.fff");

    public static string DateTermToSimpleString(DateTime start, DateTime end) => DateTimeToSimpleString(start) + "～" + DateTimeToSimpleString(end);

    public static string DateTermToSuperSimpleString(DateTime start, DateTime end)
        => DateTimeToSuperSimpleString(start) + "～" + DateTimeToSuperSimpleString(end);

    /// <summary>Returns a text with the closing date of a chapter; empty if the chapter stays open for at least 100 days.</summary>
    public static string GetChapterEndText(DateTime closeDate) => EndsSoon(closeDate)
        ? DateTimeToSimpleString(TimeService.ConvertFromUtc(closeDate)) + "まで"
        : "";

    /// <summary>
    /// Returns a text with the last minute in which an event can be played, such as 23:59 for an event that ends at 0:00. If the end is at least 100
    /// days away, the text has no date.
    /// </summary>
    public static string GetEventEndText(DateTime endDate)
    {
        if (!EndsSoon(endDate))
            return "いつでも挑めます";
        var end = TimeService.ConvertFromUtc(endDate).AddMilliseconds(-1);
        var year = end.Year == TimeService.ConvertFromUtc(TimeService.GetCurrentServerTime()).Year ? "" : end.Year + "/";
        return $"開催期間：{year}{end:M/d HH:mm}まで";
    }

    /// <summary>Returns whether the end is so near that players should know the date.</summary>
    private static bool EndsSoon(DateTime endDate) => endDate - TimeService.GetCurrentServerTime() < TimeSpan.FromDays(100);

    /// <summary>Formats a date and time, such as "4/1(日) 9:05".</summary>
    public static string RemainingTimeWithDayOfWeek(DateTime dateTime, bool includeSeconds)
        => $"{dateTime:M/d}({DayNames[(int)dateTime.DayOfWeek]}) " + dateTime.ToString(includeSeconds ? "H:mm:ss" : "H:mm");

    /// <summary>Formats a date and time in the device's time zone, such as "4/1(日) 9:05".</summary>
    public static string RemainingJSPTimeWithDayOfWeek(DateTime utcTime, bool includeSeconds)
        => RemainingTimeWithDayOfWeek(TimeService.ConvertFromUtc(utcTime), includeSeconds);

    /// <param name="totalSeconds">The duration of a battle in seconds; -1 for none.</param>
    public static string ToBattleTimeString(int totalSeconds) => totalSeconds switch
    {
        -1 => "-",
        < 10 => totalSeconds + "秒",
        < 60 => $"{totalSeconds:00}秒",
        _ => $"{totalSeconds / 60}分{totalSeconds % 60:00}秒",
    };

    /// <summary>Formats the duration of a battle with hundredths of a second.</summary>
    /// <param name="battleEndTime">The duration in frames, 50 per second; -50 is shown as "-".</param>
    public static string ToBattleTimeFrameString(int battleEndTime)
    {
        var (seconds, hundredths) = (battleEndTime / 50, battleEndTime % 50 * 2);
        return seconds switch
        {
            -1 => "-",
            < 60 => $"{seconds}秒{hundredths:00}",
            _ => $"{seconds / 60}分{seconds % 60:00}秒{hundredths:00}",
        };
    }

    /// <summary>Returns a value that changes smoothly from 1 to 0 within half a second, and back to 1 in the next half.</summary>
    public static float GetBackAndForthTime(float offset)
    {
        var time = (Time.Now - offset) * 2;
        var progress = time - (int)time;
        return InterpolateUtils.SmoothStepBase((int)time % 2 == 0 ? 1 - progress : progress);
    }

    /// <summary>Returns 1 most of the time, but changes to 0 and back once every two seconds.</summary>
    public static float GetBackAndForthPlusMaxedTime(float offset)
    {
        var time = (Time.Now - offset) * 4;
        var progress = time - (int)time;
        return ((int)time & 7) switch
        {
            6 => 1 - progress,
            7 => progress,
            _ => 1,
        };
    }
}
