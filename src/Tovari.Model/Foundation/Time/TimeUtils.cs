namespace Tovari;

public static class TimeUtils
{
    public static readonly TimeSpan TIMESPAN_SECOND = TimeSpan.FromSeconds(1);
}

public static class TimeSpanExtends
{
    /// <summary>Replaces the placeholders "(d.)" (days, if any), "d", "hh", "mm", "ss" and "fff".</summary>
    public static string ToStringFormat(this TimeSpan ts, string format) => format
        .Replace("(d.)", ts.Days >= 1 ? ts.Days + "." : "")
        .Replace("d", ts.Days.ToString())
        .Replace("hh", ts.Hours.ToString("00"))
        .Replace("mm", ts.Minutes.ToString("00"))
        .Replace("ss", ts.Seconds.ToString("00"))
        .Replace("fff", ts.Milliseconds.ToString("000"));
}
