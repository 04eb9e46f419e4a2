namespace Tovari;

/// <summary>
/// The one place that tells the time: <see cref="UtcNow"/> for stamps and timers, <see cref="CommandTime"/> for the
/// rules of the game, <see cref="GetCurrentServerTime"/> for what the server dates.
/// </summary>
public static class TimeService
{
    internal const string LOG_FORMAT = "yyyy/MM/dd HH:mm:ss.fff";

    public interface IClock
    {
        DateTime UtcNow { get; }
    }

    public static IClock? Clock
    {
        get => SessionState.Current.Clock;
        set => SessionState.Current.Clock = value;
    }

    public static DateTime UtcNow => Clock?.UtcNow ?? DateTime.UtcNow;

    /// <summary>The frozen time of the running player command or logic step.</summary>
    public static DateTime CommandTime
    {
        get => SessionState.Current.CommandTime is var frozen && frozen == default ? UtcNow : frozen;
        set => SessionState.Current.CommandTime = value;
    }

    public static DateTime CommandTimeOrUtcNow => CommandTime;

    /// <summary>For what a server has done at that time and the game does when it hears of it.</summary>
    public static void RunAt(DateTime commandTime, Action action)
    {
        // Not the property, which tells the present time when none is frozen: that would stand still from then on.
        var former = SessionState.Current.CommandTime;
        CommandTime = commandTime;
        try
        {
            action();
        }
        finally
        {
            CommandTime = former;
        }
    }

    /// <summary>The start of the device's day as a UTC instant, on the full hour.</summary>
    public static DateTime UtcToday => GetUtcToday(UtcNow, TimeZoneInfo.Local);

    public static bool IsTimeReasonable(DateTime commandTime) => Math.Abs((commandTime - UtcNow).TotalMinutes) < 5;

    public static DateTime ConvertFromUtc(DateTime utcTime) => utcTime.ToLocalTime();

    public static DateTime ConvertToUtc(DateTime notUtcTime) => notUtcTime.ToUniversalTime();

    /// <summary>A date as servers tell it: universal, unless it says that it is local.</summary>
    public static DateTime ReadServerDate(DateTime date)
        => date.Kind == DateTimeKind.Local ? ConvertToUtc(date) : DateTime.SpecifyKind(date, DateTimeKind.Utc);

    /// <summary>How long ago that was.</summary>
    public static TimeSpan GetAge(DateTime serverDate) => UtcNow - ReadServerDate(serverDate);

    public static string GetCommandTimeForKPI() => ConvertFromUtc(CommandTime).ToString(LOG_FORMAT);

    /// <summary>The server's clock as the session knows it; without a session the device's own. Universal, like the dates in masters.</summary>
    public static DateTime GetCurrentServerTime() => SessionState.Current.ServerTime?.Invoke() ?? UtcNow;

    public static DateTime Max(DateTime a, DateTime b) => a > b ? a : b;

    public static DateTime Min(DateTime a, DateTime b) => a < b ? a : b;

    internal static DateTime GetUtcToday(DateTime utcNow, TimeZoneInfo zone)
    {
        var midnight = DateTime.SpecifyKind(TimeZoneInfo.ConvertTimeFromUtc(utcNow, zone).Date, DateTimeKind.Unspecified);
        // Some zones skip midnight when their summer time begins.
        while (zone.IsInvalidTime(midnight))
            midnight = midnight.AddMinutes(30);
        var utc = TimeZoneInfo.ConvertTimeToUtc(midnight, zone);
        var hour = new DateTime(utc.Year, utc.Month, utc.Day, utc.Hour, 0, 0);
        return utc.Minute <= 29 ? hour : hour.AddHours(1);
    }
}
