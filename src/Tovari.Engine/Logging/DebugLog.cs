using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>
/// The engine's log. A program may switch its own entries off with <see cref="Enabled"/>; errors that nobody
/// caught and the engine's own remarks are written all the same.
/// </summary>
public static class DebugLog
{
    private static readonly ConcurrentQueue<LogEntry> Pending = new();

    public static bool Enabled { get; set; } = true;

    /// <summary>Raised on the main thread, once for each entry, in the frame after it was written at the latest.</summary>
    public static event Action<LogEntry>? Received;

    /// <summary>Where entries are printed; tests may replace it.</summary>
    public static TextWriter Output { get; set; } = Console.Error;

    public static void Log(string text) => WriteIfEnabled(LogKind.Log, text);

    public static void LogWarning(string text) => WriteIfEnabled(LogKind.Warning, text);

    public static void LogError(string text) => WriteIfEnabled(LogKind.Error, text);

    public static void LogException(Exception error, string where)
        => Write(new LogEntry(LogKind.Exception, $"{where}: {error.GetType().Name}: {error.Message}", error.StackTrace ?? ""));

    /// <summary>A remark of the engine itself: a missing picture, an unknown parameter.</summary>
    public static void Remark(string text) => Write(new LogEntry(LogKind.Warning, text, ""));

    /// <summary>Hands the entries written since the last call to the receivers.</summary>
    internal static void Deliver()
    {
        // Worlds of several threads share the log: when this returns, no entry is still on its way through another's hands.
        lock (Pending)
            DeliverPending();
    }

    private static void DeliverPending()
    {
        // A receiver that writes to the log itself gets its entries in the next frame.
        for (var left = Pending.Count; left > 0 && Pending.TryDequeue(out var entry); left--)
        {
            foreach (var receiver in Received?.GetInvocationList() ?? [])
            {
                try
                {
                    ((Action<LogEntry>)receiver)(entry);
                }
                catch (Exception error)
                {
                    // Not through the log: a receiver that always fails would feed itself.
                    Output.WriteLine($"log receiver: {error}");
                }
            }
        }
    }

    private static void WriteIfEnabled(LogKind kind, string text)
    {
        if (Enabled)
            Write(new LogEntry(kind, text, ""));
    }

    private static void Write(LogEntry entry)
    {
        Output.WriteLine(entry.StackTrace.Length == 0 ? $"[{entry.Kind}] {entry.Text}" : $"[{entry.Kind}] {entry.Text}\n{entry.StackTrace}");
        if (Received != null)
            Pending.Enqueue(entry);
    }
}
