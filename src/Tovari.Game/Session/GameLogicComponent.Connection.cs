using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The two connections with the server: one for requests, and one on which it speaks by itself.</summary>
public partial class GameLogicComponent
{
    private TransportCommandExecutor? transportCommandExecutor;
    private NotificationReceiver? notificationReceiver;

    /// <summary>Set by the thread of the connection. The clocks belong to this one.</summary>
    private HeardTime? heardTime;

    /// <summary>After a sleep, until the server has told the time anew: what it had said before may arrive only now.</summary>
    private bool isTimeUncertain;

    /// <summary>A lost connection is no news while the program sleeps, nor after the session has been taken down.</summary>
    private bool ignoreDisconnectionError;

    /// <summary>Logged in, with all that the screens ask for, and still connected.</summary>
    public bool IsIngame => IsFinishedLogin && isCacheCreated && !IsDisconnection(false);

    /// <summary>The player's record has been fetched. Each connection fetches it anew.</summary>
    public bool IsLoadedOnce { get; set; }

    /// <summary>The server wants to hear the log whenever the game is left.</summary>
    public bool IsMonitoringClientLog { get; set; }

    /// <summary>How this program reaches servers.</summary>
    internal static ServerLink ServerLink
    {
        get => World.Current.State<Lasting>().ServerLink;
        set => World.Current.State<Lasting>().ServerLink = value;
    }

    /// <summary>Begins with a new connection: from there the player is led home as after the start of the program.</summary>
    public void StartNetwork()
    {
        (waitingLoad, IsLoadedOnce, IsMaintenanceCountdown, IsStartInterrupted) = (true, false, false, false);
        Instance = this;
        TimeService.CommandTime = TimeService.UtcNow;
        CloseConnections();
        entry.Connect();
    }

    /// <summary>The same after a clean-up, which has left nothing to look at while the line may take its time.</summary>
    internal void StartNetworkAgain()
    {
        StartNetwork();
        ShowStart();
    }

    /// <summary>Whether the connection is lost.</summary>
    /// <param name="forceCheck">Looks at once, and tells it also when nobody should be bothered with it.</param>
    public bool IsDisconnection(bool forceCheck)
    {
        if (forceCheck)
            UpdateConnections();
        var isLost = transportCommandExecutor is not { IsDisconnection: false } || notificationReceiver is { IsDisconnection: true };
        return isLost && (forceCheck || !ignoreDisconnectionError);
    }

    public void CreateDisconnectionDialog()
        => ShowRestartDialog("情報", "接続に失敗しました。\nインターネット接続を確認して、もう一度お試しください。", native: false, isMaint: false);

    public void CloseConnections()
    {
        transportCommandExecutor?.Close();
        notificationReceiver?.Close();
        (transportCommandExecutor, notificationReceiver, heardTime, isTimeUncertain) = (null, null, null, false);
        // Nothing may act any more on answers that still come.
        calls.Disconnect();
    }

    /// <summary>A session with the server is on its way.</summary>
    internal void Open(TransportCommandExecutor transport) => (transportCommandExecutor, ignoreDisconnectionError) = (transport, false);

    /// <summary>The session stands.</summary>
    internal void Connect(TransportCommandExecutor transport)
    {
        transport.ReceivedObservers += (serverTime, _) =>
        {
            // A closed connection may still hear something.
            if (transport == transportCommandExecutor)
                heardTime = new HeardTime(serverTime, Stopwatch.GetTimestamp());
        };
        calls.Connect(transport);
    }

    /// <summary>From the login on the server may speak by itself.</summary>
    internal void ListenTo(NotificationReceiver receiver)
    {
        notificationReceiver?.Close();
        notificationReceiver = receiver;
    }

    /// <summary>A notice may be about a connection that the player had before this one.</summary>
    internal bool IsAboutOtherConnection(string? hash)
        => !string.IsNullOrEmpty(hash) && transportCommandExecutor?.EncryptionHash is { } own && own != hash;

    private void UpdateNetwork()
    {
        if (IsDisconnection(false))
        {
            CreateDisconnectionDialog();
            return;
        }
        UpdateConnections();
        if (!TrySynchronizeClock())
            return;
        calls.Update();
        // One in a frame: a burst of notices mustn't stop the game.
        ProcessNotificationOnce(notificationReceiver?.GetNotification());
        if (!waitingLoad && IsFinishedLogin)
            calls.KeepAlive();
        battleReports.Update();
    }

    private void UpdateConnections()
    {
        var now = ServerLink.UtcNow;
        transportCommandExecutor?.Update(now);
        notificationReceiver?.Update(now);
    }

    /// <summary>False when the device's clock was changed during the game, which ends the session.</summary>
    private bool TrySynchronizeClock()
    {
        if (Interlocked.Exchange(ref heardTime, null) is not { } heard || isTimeUncertain)
            return true;
        var now = heard.UtcTime + ServerLink.GetAge(heard.Timestamp);
        try
        {
            adjustableClock.Adjust(now);
        }
        catch (VokCommonException error)
        {
            ShowRequestError(error);
            return false;
        }
        CurrentServerTime = now;
        // The player's record is read before the first step of its rules: their time may still be that of a device with a wrong clock.
        TimeService.CommandTime = GetCommandTime();
        return true;
    }

    private void CheckMonitoringClientLog()
    {
        if (IsMonitoringClientLog)
            ClientLogManager.SendLog();
    }

    /// <summary>The server's time, and when it came.</summary>
    private record HeardTime(DateTime UtcTime, long Timestamp);
}
