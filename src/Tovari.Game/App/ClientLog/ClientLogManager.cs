using Tovari.Engine;

namespace Tovari;

/// <summary>Collects the log that the game sends to its developers. The session sends it.</summary>
public static partial class ClientLogManager
{
    /// <summary>Stores entries of connections that still write to the log after their game has ended.</summary>
    private static readonly LogState Lost = new();

    private static LogState Own => World.Nearest?.State<LogState>() ?? Lost;

    public static ClientLogRecorder GetRecorder() => Own.Recorder;

    /// <summary>Records an error or exception and sends the log immediately. Ignores a text that has already been recorded in this run.</summary>
    public static void ProcessException(string logString, string stackTrace, LogKind type)
    {
        if (type is not (LogKind.Error or LogKind.Exception))
            return;
        var notes = Own;
        lock (notes.AlreadySendLogs)
        {
            if (!notes.AlreadySendLogs.Add(logString + stackTrace))
                return;
        }
        notes.Recorder.AddLog("!!E!!", logString, stackTrace);
        SendLog();
    }

    /// <summary>
    /// Sends the log. Without a network, or on a thread without a world, the entries stay in the recorder until the next call. At the end of a run,
    /// the recorder saves them for the next run.
    /// </summary>
    public static void SendLog()
    {
        if (World.HasCurrent)
            Own.Wanted?.Invoke();
    }

    private class LogState
    {
        public ClientLogRecorder Recorder { get; } = new();

        public HashSet<string> AlreadySendLogs { get; } = [];

        /// <summary>A function that sends the log; null without a network.</summary>
        public Action? Wanted { get; set; }
    }
}
