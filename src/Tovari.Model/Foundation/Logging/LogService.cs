namespace Tovari;

/// <summary>Passes log messages to the installed logger. Drops them if there is none yet, so code can log at any time.</summary>
public static partial class LogService
{
    public static ILogger? Logger { get; set; }

    public static ILogger? DefaultLogger { get; set; }

    public static ILogger? Get() => Logger ?? DefaultLogger;

    public static void Log(string msg) => Get()?.Log(msg);

    public static void LogOnClient(string msg) => Get()?.LogOnClient(msg);

    public static void LogFromClient(string priority, string msg, DateTime dateTime) => Get()?.LogFromClient(priority, msg, dateTime);

    public static void LogInfo(string msg) => Get()?.LogInfo(msg);

    public static void LogWarning(string msg) => Get()?.LogWarning(msg);

    public static void LogError(string msg) => Get()?.LogError(msg);

    public static void LogError(string msg, Exception error) => Get()?.LogError(msg + error);

    public static void LogSerious(string msg) => Get()?.LogSerious(msg);

    public static void LogKPI(Func<string> func) => Get()?.LogKPI(func);

    public static string GetStackTrace() => Get()?.GetStackTrace() ?? "";

    /// <summary>Logs a single message that contains the text 100 times.</summary>
    public static void Repeat(string msg) => Log(string.Concat(Enumerable.Repeat(msg, 100)));
}
