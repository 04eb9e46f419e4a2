using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>The log. If <see cref="Enabled"/> is false, it only contains exceptions, and warnings of the engine.</summary>
public static class DebugLog
{
    private static LogQueue? CurrentQueue => World.CurrentOrNewest?.State<LogQueue>();

    public static bool Enabled { get; set; } = true;

    /// <summary>
    /// Raised for each entry in the log of this thread's world. The handlers run on the world's thread, at the end of the frame in which the entry
    /// was written, or of the next one. Threads without a world write to the log of <see cref="World.CurrentOrNewest"/>.
    /// </summary>
    public static event Action<LogEntry>? Received
    {
        add => CurrentQueue?.Received += value;
        remove => CurrentQueue?.Received -= value;
    }

    /// <summary>Where entries are printed; tests may replace it.</summary>
    public static TextWriter Output { get; set; } = Console.Error;

    public static void Log(string text) => WriteIfEnabled(LogKind.Log, text);

    public static void LogWarning(string text) => WriteIfEnabled(LogKind.Warning, text);

    public static void LogError(string text) => WriteIfEnabled(LogKind.Error, text);

    public static void LogException(Exception error, string where)
        => Write(new LogEntry(LogKind.Exception, $"{where}: {error.GetType().Name}: {error.Message}", error.StackTrace ?? ""));

    /// <summary>Writes a warning of the engine, for example about a missing picture or an unknown parameter.</summary>
    public static void LogEngineWarning(string text) => Write(new LogEntry(LogKind.Warning, text, ""));

    /// <summary>Raises <see cref="Received"/> for the pending entries.</summary>
    internal static void DeliverPendingEntries() => CurrentQueue?.Deliver();

    private static void WriteIfEnabled(LogKind kind, string text)
    {
        if (Enabled)
            Write(new LogEntry(kind, text, ""));
    }

    private static void Write(LogEntry entry)
    {
        Print(entry.StackTrace.Length == 0 ? $"[{entry.Kind}] {entry.Text}" : $"[{entry.Kind}] {entry.Text}\n{entry.StackTrace}");
        CurrentQueue?.Add(entry);
    }

    private static void Print(string text)
    {
        try
        {
            Output.WriteLine(text);
        }
        catch (IOException)
        {
            // The terminal was closed, or the disk is full. Ignored, because reporting an error must not cause another one.
        }
    }

    /// <summary>The log entries of one world for which <see cref="DebugLog.Received"/> hasn't been raised yet.</summary>
    private sealed class LogQueue
    {
        private readonly ConcurrentQueue<LogEntry> pendingEntries = new();

        public event Action<LogEntry>? Received;

        public void Add(LogEntry entry)
        {
            if (Received != null)
                pendingEntries.Enqueue(entry);
        }

        public void Deliver()
        {
            // If a handler writes to the log itself, its entries are delivered in the next frame.
            for (var left = pendingEntries.Count; left > 0 && pendingEntries.TryDequeue(out var entry); left--)
            {
                foreach (var handler in Delegate.EnumerateInvocationList(Received))
                {
                    try
                    {
                        handler(entry);
                    }
                    catch (Exception error)
                    {
                        // Only printed, not logged: a handler that always fails would receive its own error in every frame.
                        Print($"A handler of DebugLog.Received failed: {error}");
                    }
                }
            }
        }
    }
}
