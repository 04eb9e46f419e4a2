using Tovari.Engine;

namespace Tovari;

/// <summary>Collects the log that the game sends to its developers.</summary>
public static partial class ClientLogManager
{
    /// <summary>Used while no world exists, for example by connections that still write to the log after their game has ended.</summary>
    private static readonly LogState StateWithoutWorld = new();

    private static LogState CurrentState => World.CurrentOrNewest?.State<LogState>() ?? StateWithoutWorld;

    public static ClientLogRecorder GetRecorder() => CurrentState.Recorder;

    /// <summary>Records an error or exception and calls <see cref="SendLog"/>. Ignores repetitions with the same text and stack trace.</summary>
    public static void ProcessException(string logString, string stackTrace, LogKind type)
    {
        if (type is not (LogKind.Error or LogKind.Exception))
            return;
        var state = CurrentState;
        lock (state.RecordedErrors)
        {
            if (!state.RecordedErrors.Add(logString + stackTrace))
                return;
        }
        state.Recorder.AddLog("!!E!!", logString, stackTrace);
        SendLog();
    }

    /// <summary>
    /// Sends the log. Does nothing in a game without a server or on a thread without a world. Entries that haven't been sent when the game ends are
    /// saved for the next run.
    /// </summary>
    public static void SendLog()
    {
        if (World.HasCurrent)
            CurrentState.SendHandler?.Invoke();
    }

    private class LogState
    {
        public ClientLogRecorder Recorder { get; } = new();

        public HashSet<string> RecordedErrors { get; } = [];

        /// <summary>A function that sends the log; null before <c>Initialize</c> and in a game without a server.</summary>
        public Action? SendHandler { get; set; }
    }
}
