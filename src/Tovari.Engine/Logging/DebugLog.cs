using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>
/// The engine's log. A program may switch its own entries off with <see cref="Enabled"/>; errors that nobody
/// caught and the engine's own remarks are written all the same.
/// </summary>
public static class DebugLog
{
    private static Journal? Own => World.Nearest?.State<Journal>();

    public static bool Enabled { get; set; } = true;

    /// <summary>
    /// Raised on this world's thread, once for each of its entries, in the frame after it was written at the latest. What a thread without a
    /// world writes goes to the newest one.
    /// </summary>
    public static event Action<LogEntry>? Received
    {
        add => Own?.Received += value;
        remove => Own?.Received -= value;
    }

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
    internal static void Deliver() => Own?.Deliver();

    private static void WriteIfEnabled(LogKind kind, string text)
    {
        if (Enabled)
            Write(new LogEntry(kind, text, ""));
    }

    private static void Write(LogEntry entry)
    {
        Print(entry.StackTrace.Length == 0 ? $"[{entry.Kind}] {entry.Text}" : $"[{entry.Kind}] {entry.Text}\n{entry.StackTrace}");
        Own?.Add(entry);
    }

    private static void Print(string text)
    {
        try
        {
            Output.WriteLine(text);
        }
        catch (IOException)
        {
            // The terminal was closed, or the disk is full. Who tells of an error must not make another one of it.
        }
    }

    /// <summary>The entries of one world, and who wants them.</summary>
    private sealed class Journal
    {
        private readonly ConcurrentQueue<LogEntry> pending = new();

        public event Action<LogEntry>? Received;

        public void Add(LogEntry entry)
        {
            if (Received != null)
                pending.Enqueue(entry);
        }

        public void Deliver()
        {
            // A receiver that writes to the log itself gets its entries in the next frame.
            for (var left = pending.Count; left > 0 && pending.TryDequeue(out var entry); left--)
            {
                foreach (var receiver in Delegate.EnumerateInvocationList(Received))
                {
                    try
                    {
                        receiver(entry);
                    }
                    catch (Exception error)
                    {
                        // Not through the log: a receiver that always fails would feed itself.
                        Print($"log receiver: {error}");
                    }
                }
            }
        }
    }
}
