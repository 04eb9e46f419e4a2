using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The one receiver of the engine's log inside the game. It hands each entry to all subscribers, in the order in which they
/// came. Any thread may subscribe; entries come on the main thread.
/// </summary>
public static class EngineLogHandler
{
    private static readonly Action<string, string, LogKind> Nobody = static (_, _, _) => { };

    private static Action<string, string, LogKind> logCallback = Nobody;

    static EngineLogHandler() => RegisterLogCallback();

    /// <summary>However often this runs, each entry comes once.</summary>
    public static void RegisterLogCallback()
    {
        DebugLog.Received -= OnReceived;
        DebugLog.Received += OnReceived;
    }

    /// <param name="callback">Gets the text, the stack trace and the kind.</param>
    public static void Add(Action<string, string, LogKind> callback) => Change(callbacks => callbacks + callback);

    public static void Remove(Action<string, string, LogKind> callback) => Change(callbacks => callbacks - callback ?? Nobody);

    public static void Clear() => Change(static _ => Nobody);

    public static void HandleLog(string logString, string stackTrace, LogKind type) => logCallback(logString, stackTrace, type);

    private static void OnReceived(LogEntry entry) => HandleLog(entry.Text, entry.StackTrace, entry.Kind);

    /// <summary>Another thread may change the list meanwhile: then it is tried again.</summary>
    private static void Change(Func<Action<string, string, LogKind>, Action<string, string, LogKind>> change)
    {
        Action<string, string, LogKind> former;
        do
            former = logCallback;
        while (Interlocked.CompareExchange(ref logCallback, change(former), former) != former);
    }
}
