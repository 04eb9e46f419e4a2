namespace Tovari;

/// <summary>Forwards to the installed logger. Before there is one, entries are dropped.</summary>
public static class LogService
{
    public static ILogger? Logger { get; set; }

    public static void LogWarning(string msg) => Logger?.LogWarning(msg);
}
