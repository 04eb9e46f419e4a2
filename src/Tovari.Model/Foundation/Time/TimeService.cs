namespace Tovari;

/// <summary>The source of the current time. Construction and quests are timed by <see cref="CommandTime"/>.</summary>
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

    /// <summary>The time that was last set, for example for a player command or a simulation step; the current time if none is set.</summary>
    public static DateTime CommandTime
    {
        get => SessionState.Current.CommandTime is var commandTime && commandTime == default ? UtcNow : commandTime;
        set => SessionState.Current.CommandTime = value;
    }

    public static DateTime CommandTimeOrUtcNow => CommandTime;

    /// <summary>Runs an action with the given <see cref="CommandTime"/>, for example to repeat what a server did at that time.</summary>
    public static void RunWithCommandTime(DateTime commandTime, Action action)
    {
        // Not TimeService.CommandTime: if no time is set, it returns the current one, and restoring that value would stop the clock.
        var previous = SessionState.Current.CommandTime;
        CommandTime = commandTime;
        try
        {
            action();
        }
        finally
        {
            CommandTime = previous;
        }
    }

    /// <summary>The start of the current day in the device's time zone, in UTC and rounded to the full hour.</summary>
    public static DateTime UtcToday => GetUtcToday(UtcNow, TimeZoneInfo.Local);

    public static bool IsTimeReasonable(DateTime commandTime) => Math.Abs((commandTime - UtcNow).TotalMinutes) < 5;

    public static DateTime ConvertFromUtc(DateTime utcTime) => utcTime.ToLocalTime();

    public static DateTime ConvertToUtc(DateTime notUtcTime) => notUtcTime.ToUniversalTime();

    /// <summary>Converts a date from a server to UTC. Dates that aren't marked as local are in UTC already.</summary>
    public static DateTime ConvertServerDateToUtc(DateTime date)
        => date.Kind == DateTimeKind.Local ? ConvertToUtc(date) : DateTime.SpecifyKind(date, DateTimeKind.Utc);

    /// <summary>Returns the time since a date from a server.</summary>
    public static TimeSpan GetAge(DateTime serverDate) => UtcNow - ConvertServerDateToUtc(serverDate);

    public static string GetCommandTimeForKPI() => ConvertFromUtc(CommandTime).ToString(LOG_FORMAT);

    /// <summary>Returns the server's current time in UTC, like the dates in master records. Without a server, returns the device's time.</summary>
    public static DateTime GetCurrentServerTime() => SessionState.Current.ServerTime?.Invoke() ?? UtcNow;

    public static DateTime Max(DateTime a, DateTime b) => a > b ? a : b;

    public static DateTime Min(DateTime a, DateTime b) => a < b ? a : b;

    internal static DateTime GetUtcToday(DateTime utcNow, TimeZoneInfo zone)
    {
        var midnight = DateTime.SpecifyKind(TimeZoneInfo.ConvertTimeFromUtc(utcNow, zone).Date, DateTimeKind.Unspecified);
        // Some time zones skip midnight when daylight saving time begins.
        while (zone.IsInvalidTime(midnight))
            midnight = midnight.AddMinutes(30);
        var utc = TimeZoneInfo.ConvertTimeToUtc(midnight, zone);
        var hour = new DateTime(utc.Year, utc.Month, utc.Day, utc.Hour, 0, 0);
        return utc.Minute <= 29 ? hour : hour.AddHours(1);
    }
}
