using Tovari.Engine;

namespace Tovari;

/// <summary>Collects the log of the client and sends it to the server.</summary>
public static partial class ClientLogManager
{
    /// <summary>Used without a world, for example by connections that still write to the log after their game has ended.</summary>
    private static readonly LogState StateWithoutWorld = new();

    private static LogState CurrentState => World.CurrentOrNewest?.State<LogState>() ?? StateWithoutWorld;

    public static ClientLogRecorder GetRecorder() => CurrentState.Recorder;

    /// <summary>Records an error or exception and calls <see cref="SendLog"/>. Ignores repetitions with the same text and stack trace.</summary>
    public static void ProcessException(string logString, string stackTrace, LogKind type)
    {
        if (type is not (LogKind.Error or LogKind.Exception))
            return;
        var state = CurrentState;
        lock (state.AlreadySendLogs)
        {
            if (!state.AlreadySendLogs.Add(logString + stackTrace))
                return;
        }
        state.Recorder.AddLog("!!E!!", logString, stackTrace);
        SendLog();
    }

    /// <summary>
    /// Sends the log, if the game has a server. If the program is closed during a session, unsent entries are saved for the next run.
    /// </summary>
    public static void SendLog()
    {
        if (World.HasCurrent)
            CurrentState.SendHandler?.Invoke();
    }

    private class LogState
    {
        public ClientLogRecorder Recorder { get; } = new();

        public HashSet<string> AlreadySendLogs { get; } = [];

        /// <summary>A function that sends the log; null before <c>Initialize</c> and in a game without a server.</summary>
        public Action? SendHandler { get; set; }
    }
}
