using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Receives the log of the engine and passes each entry to all subscribers, in the order in which they subscribed. Subscribing is possible on any
/// thread, but entries are only passed on the main thread.
/// </summary>
public static class EngineLogHandler
{
    private static LogDispatcher Dispatcher => World.CurrentOrNewest!.State<LogDispatcher>();

    /// <summary>Subscribes to the engine's log. Further calls don't duplicate entries.</summary>
    public static void RegisterLogCallback() => Dispatcher.Register();

    /// <param name="callback">Receives the text, the stack trace and the kind.</param>
    public static void Add(Action<string, string, LogKind> callback) => Dispatcher.Callbacks += callback;

    public static void Remove(Action<string, string, LogKind> callback) => Dispatcher.Callbacks -= callback;

    public static void Clear() => Dispatcher.Clear();

    public static void HandleLog(string logString, string stackTrace, LogKind type) => Dispatcher.RaiseCallbacks(logString, stackTrace, type);

    private class LogDispatcher
    {
        public LogDispatcher() => Register();

        public event Action<string, string, LogKind>? Callbacks;

        public void Clear() => Callbacks = null;

        public void RaiseCallbacks(string logString, string stackTrace, LogKind type) => Callbacks?.Invoke(logString, stackTrace, type);

        public void Register()
        {
            DebugLog.Received -= OnReceived;
            DebugLog.Received += OnReceived;
        }

        private static void OnReceived(LogEntry entry) => HandleLog(entry.Text, entry.StackTrace, entry.Kind);
    }
}
