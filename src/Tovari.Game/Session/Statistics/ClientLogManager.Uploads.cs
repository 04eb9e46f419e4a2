using Tovari.Engine;

namespace Tovari;

/// <summary>The way of the client log to the makers.</summary>
public static partial class ClientLogManager
{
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
        if (Own.Wanted != null || !GameEnvironment.GetVokSettings().UseNetWork)
            return;
        var sender = new ClientLogSender(GetSenderComponent());
        Own.Wanted = () => sender.Send(GetRecorder().GetAndClearLog());
        sender.Load();
    }

    private class Uploads
    {
        public ClientLogSenderComponent? Queue { get; set; }
    }
}
