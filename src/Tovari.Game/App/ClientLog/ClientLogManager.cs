using Tovari.Engine;

namespace Tovari;

/// <summary>The game's client log and its way to the makers.</summary>
public static class ClientLogManager
{
    /// <summary>Connections may still log when their game has gone.</summary>
    private static readonly Notes Lost = new();

    private static Notes Own => World.Nearest?.State<Notes>() ?? Lost;

    public static ClientLogRecorder GetRecorder() => Own.Recorder;

    /// <summary>The queue of all uploads beside the game.</summary>
    public static ClientLogSenderComponent GetSenderComponent()
    {
        var uploads = World.Current.State<Uploads>();
        if (!uploads.Queue.Exists())
            uploads.Queue = new SceneObject("ClientLogManager") { SurvivesReload = true }.AddComponent<ClientLogSenderComponent>();
        return uploads.Queue;
    }

    /// <summary>Takes up the log of the last run, and from now on every error that nobody caught. It may be called again.</summary>
    public static void Initialize()
    {
        GetRecorder().Load();
        EngineLogHandler.Remove(ProcessException);
        EngineLogHandler.Add(ProcessException);
        var uploads = World.Current.State<Uploads>();
        if (uploads.Sender != null || !GameEnvironment.GetVokSettings().UseNetWork)
            return;
        uploads.Sender = new ClientLogSender(GetSenderComponent());
        uploads.Sender.Load();
    }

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
            World.Current.State<Uploads>().Sender?.Send(GetRecorder().GetAndClearLog());
    }

    private class Notes
    {
        public ClientLogRecorder Recorder { get; } = new();

        public HashSet<string> AlreadySendLogs { get; } = [];
    }

    private class Uploads
    {
        public ClientLogSenderComponent? Queue { get; set; }

        public ClientLogSender? Sender { get; set; }
    }
}
