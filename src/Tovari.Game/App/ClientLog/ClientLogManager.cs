using Tovari.Engine;

namespace Tovari;

/// <summary>Collects the log that the game sends to its developers. The sender is part of the session.</summary>
public static partial class ClientLogManager
{
    /// <summary>Receives the entries of connections that still log after their game has ended.</summary>
    private static readonly LogState Lost = new();

    private static LogState Own => World.Nearest?.State<LogState>() ?? Lost;

    public static ClientLogRecorder GetRecorder() => Own.Recorder;

    /// <summary>Records errors and exceptions, each text once per run, and sends the log immediately.</summary>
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
    /// Sends the log. Without a network, or on a thread without a world, the entries stay in the recorder until the next call. At the end of the run,
    /// the recorder saves them for the next one.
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

        /// <summary>Called to send the log. Null without a network.</summary>
        public Action? Wanted { get; set; }
    }
}
