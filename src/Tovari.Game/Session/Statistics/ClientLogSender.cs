namespace Tovari;

/// <summary>Sends logs to the server, and keeps them in a file until they have arrived.</summary>
public class ClientLogSender(ClientLogSenderComponent queue)
{
    /// <summary>The logs that the server hasn't received yet.</summary>
    private ClientLog[] sendLogs = [];

    private int uploadingCount;

    /// <summary>Queues the logs, together with those that are still waiting for their upload.</summary>
    public void Send(ClientLog[] logs)
    {
        if (logs.Length == 0)
            return;
        var isWaiting = sendLogs.Length > 0;
        sendLogs = [.. sendLogs, .. logs];
        Save();
        if (!isWaiting)
            queue.Send(Upload, OnSucceeded);
    }

    /// <summary>Loads and sends the logs that the last run couldn't upload.</summary>
    public void Load()
    {
        if (FileUtils.LoadLatestFile(GameLogicComponent.sendLogFilenames) is { } data
            && SerializeUtils.DeserializeObject<ClientLog[]>(new MemoryStream(data), out var kept))
            Send(kept!);
    }

    private void Save() => FileUtils.SaveLatestFile(GameLogicComponent.sendLogFilenames, SerializeUtils.GetByteArray(sendLogs));

    private IFunctionFuture<int>? Upload(GameLogicComponent session)
    {
        // One command may only contain a limited number of logs.
        uploadingCount = Math.Min(sendLogs.Length, SendClientLogCommand.MAX_LOG);
        var batch = sendLogs[..uploadingCount];
        if (session.IsFinishedLogin)
            return session.ExecuteServerService(new SendClientLogCommand(batch));
        return session.IsConnected
            ? session.ExecuteDispatchService(new SendClientLogForDispatchCommand(GameLogicComponent.LoadUserCertification()?.UserId ?? -1, batch))
            : null;
    }

    /// <summary>Removes the uploaded logs and sends the others.</summary>
    private void OnSucceeded()
    {
        var remainingLogs = sendLogs[uploadingCount..];
        sendLogs = [];
        FileUtils.DeleteFiles(GameLogicComponent.sendLogFilenames);
        Send(remainingLogs);
    }
}
