using Tovari.Engine;

namespace Tovari;

/// <summary>The process-wide client log and its way to the makers.</summary>
public static class ClientLogManager
{
    private static readonly ClientLogRecorder Recorder = new();
    private static readonly HashSet<string> AlreadySendLogs = [];

    /// <summary>Takes the entries away when there is a server to send them to; without one they stay in the recorder.</summary>
    public static Action<ClientLog[]>? Sender { get; set; }

    public static ClientLogRecorder GetRecorder() => Recorder;

    /// <summary>Takes up the log of the last run, and from now on every error that nobody caught. It may be called again.</summary>
    public static void Initialize()
    {
        Recorder.Load();
        DebugLog.Received -= OnReceived;
        DebugLog.Received += OnReceived;
    }

    /// <summary>Records errors and exceptions, each text once in a run, and sends the log at once.</summary>
    public static void ProcessException(string logString, string stackTrace, LogKind type)
    {
        if (type is not (LogKind.Error or LogKind.Exception))
            return;
        lock (AlreadySendLogs)
        {
            if (!AlreadySendLogs.Add(logString + stackTrace))
                return;
        }
        Recorder.AddLog("!!E!!", logString, stackTrace);
        SendLog();
    }

    public static void SendLog() => Sender?.Invoke(Recorder.GetAndClearLog());

    private static void OnReceived(LogEntry entry) => ProcessException(entry.Text, entry.StackTrace, entry.Kind);
}
