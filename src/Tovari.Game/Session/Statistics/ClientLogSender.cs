namespace Tovari;

/// <summary>Keeps what is being uploaded in a file until the server has it, so that neither an error nor the program's end loses it.</summary>
public class ClientLogSender(ClientLogSenderComponent queue)
{
    private ClientLog[] sendLogs = [];
    private int uploading;

    /// <summary>What comes while an upload waits goes with it.</summary>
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

    /// <summary>Takes up what the last run couldn't deliver.</summary>
    public void Load()
    {
        if (FileUtils.LoadLatestFile(GameLogicComponent.sendLogFilenames) is { } data
            && SerializeUtils.DeserializeObject<ClientLog[]>(new MemoryStream(data), out var kept))
            Send(kept!);
    }

    private void Save() => FileUtils.SaveLatestFile(GameLogicComponent.sendLogFilenames, SerializeUtils.GetByteArray(sendLogs));

    private IFunctionFuture<int>? Upload(GameLogicComponent session)
    {
        // What several runs couldn't deliver may be more than a server takes at once: it would close the line each time.
        uploading = Math.Min(sendLogs.Length, SendClientLogCommand.MAX_LOG);
        var batch = sendLogs[..uploading];
        if (session.IsFinishedLogin)
            return session.ExecuteServerService(new SendClientLogCommand(batch));
        return session.IsConnected
            ? session.ExecuteDispatchService(new SendClientLogForDispatchCommand(GameLogicComponent.LoadUserCertification()?.UserId ?? -1, batch))
            : null;
    }

    /// <summary>What came during the upload is still to be sent.</summary>
    private void OnSucceeded()
    {
        var rest = sendLogs[uploading..];
        sendLogs = [];
        FileUtils.DeleteFiles(GameLogicComponent.sendLogFilenames);
        Send(rest);
    }
}
