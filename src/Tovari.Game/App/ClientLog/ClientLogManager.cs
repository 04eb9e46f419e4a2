using Tovari.Engine;

namespace Tovari;

/// <summary>The game's client log. How it gets to the makers the session knows.</summary>
public static partial class ClientLogManager
{
    /// <summary>Connections may still log when their game has gone.</summary>
    private static readonly Notes Lost = new();

    private static Notes Own => World.Nearest?.State<Notes>() ?? Lost;

    public static ClientLogRecorder GetRecorder() => Own.Recorder;

    /// <summary>Records errors and exceptions, each text once in a run, and sends the log at once.</summary>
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
    /// Without the network the entries stay in the recorder, which keeps the newest ones for the next run. Other threads
    /// leave them to the next call too.
    /// </summary>
    public static void SendLog()
    {
        if (World.HasCurrent)
            Own.Wanted?.Invoke();
    }

    private class Notes
    {
        public ClientLogRecorder Recorder { get; } = new();

        public HashSet<string> AlreadySendLogs { get; } = [];

        /// <summary>The log should go to the makers now. Nobody listens without the network.</summary>
        public Action? Wanted { get; set; }
    }
}
