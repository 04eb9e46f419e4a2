using System.Globalization;

namespace Tovari;

/// <summary>Formats the log of a client and limits its length.</summary>
public static class LogUtils
{
    public const int MAX_CLIENT_LOG_LINE = 1000;

    public static string Format(DateTime dateTime, string? type, string message)
    {
        var time = dateTime.ToString("MM/dd/yy HH:mm:ss.fff", CultureInfo.InvariantCulture);
        return string.IsNullOrEmpty(type) ? $"{time} {message}" : $"{time} {type} {message}";
    }

    /// <summary>Removes the oldest lines of a log that has grown too long.</summary>
    public static void LimitClientLog(List<string> logList)
        => logList.RemoveRange(0, Math.Max(logList.Count - MAX_CLIENT_LOG_LINE, 0));
}
