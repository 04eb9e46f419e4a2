using Tovari.Engine;

namespace Tovari;

/// <summary>Uploads the client log to the server.</summary>
public static partial class ClientLogManager
{
    /// <summary>Returns the queue that uploads logs and statistics in the background.</summary>
    public static ClientLogSenderComponent GetSenderComponent()
    {
        var uploads = World.Current.State<Uploads>();
        if (!uploads.Queue.Exists())
            uploads.Queue = new SceneObject("ClientLogManager") { SurvivesReload = true }.AddComponent<ClientLogSenderComponent>();
        return uploads.Queue;
    }

    /// <summary>
    /// Loads the unsent log of the last run and starts to record errors. In a game with a server, also enables uploads. Can be called again.
    /// </summary>
    public static void Initialize()
    {
        GetRecorder().Load();
        EngineLogHandler.Remove(ProcessException);
        EngineLogHandler.Add(ProcessException);
        if (CurrentState.SendHandler != null || !GameEnvironment.GetVokSettings().UseNetWork)
            return;
        var sender = new ClientLogSender(GetSenderComponent());
        CurrentState.SendHandler = () => sender.Send(GetRecorder().GetAndClearLog());
        sender.Load();
    }

    private class Uploads
    {
        public ClientLogSenderComponent? Queue { get; set; }
    }
}
