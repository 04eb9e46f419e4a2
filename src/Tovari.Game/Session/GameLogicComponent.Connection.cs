using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The two connections to the server: one for requests, and one for its notifications.</summary>
public partial class GameLogicComponent
{
    private TransportCommandExecutor? transportCommandExecutor;
    private NotificationReceiver? notificationReceiver;

    /// <summary>The latest time from the server; null after the main thread has adjusted the clocks. Set on the connection's thread.</summary>
    private ServerTimeSample? serverTimeSample;

    /// <summary>
    /// Whether to ignore times from the server, because outdated ones may still arrive after a suspension. Reset by the answer to a new request for
    /// the time.
    /// </summary>
    private bool ignoreServerTime;

    /// <summary>Whether a lost connection isn't reported: while the program is suspended, and after the session was closed.</summary>
    private bool ignoreDisconnectionError;

    /// <summary>Whether the player is logged in, the caches are created, and the connection is open.</summary>
    public bool IsIngame => IsFinishedLogin && isCacheCreated && !IsDisconnection(false);

    /// <summary>Whether the player's record was loaded, or is being loaded, in this session. A new connection begins a new session.</summary>
    public bool IsLoadedOnce { get; set; }

    /// <summary>Whether to send the client log to the server at the end of the session.</summary>
    public bool IsMonitoringClientLog { get; set; }

    /// <summary>Opens the connections to servers.</summary>
    internal static ServerConnector ServerConnector
    {
        get => World.Current.State<WorldState>().ServerConnector;
        set => World.Current.State<WorldState>().ServerConnector = value;
    }

    /// <summary>Starts to connect to the server. The version check follows.</summary>
    public void StartNetwork()
    {
        (waitingLoad, IsLoadedOnce, IsMaintenanceCountdown, IsStartInterrupted) = (true, false, false, false);
        Instance = this;
        TimeService.CommandTime = TimeService.UtcNow;
        CloseConnections();
        versionCheck.Connect();
    }

    /// <summary>Connects to the server again and shows the introduction to the game, as at the first start.</summary>
    internal void RestartNetwork()
    {
        StartNetwork();
        StartIntroduction();
    }

    /// <param name="forceCheck">Whether to check the connections first, and to return true for a lost one even while losses are ignored.</param>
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
        (transportCommandExecutor, notificationReceiver, serverTimeSample, ignoreServerTime) = (null, null, null, false);
        // Ignore answers that still arrive.
        serviceCalls.Disconnect();
    }

    internal void OnConnecting(TransportCommandExecutor transport) => (transportCommandExecutor, ignoreDisconnectionError) = (transport, false);

    internal void OnConnected(TransportCommandExecutor transport)
    {
        transport.ReceivedObservers += (serverTime, _) =>
        {
            // A closed connection may still receive data.
            if (transport == transportCommandExecutor)
                serverTimeSample = new ServerTimeSample(serverTime, Stopwatch.GetTimestamp());
        };
        serviceCalls.Connect(transport);
    }

    /// <summary>Sets the connection for the server's notifications. Called when the server has answered the login.</summary>
    internal void SetNotificationConnection(NotificationReceiver receiver)
    {
        notificationReceiver?.Close();
        notificationReceiver = receiver;
    }

    /// <summary>Returns whether a <see cref="DisconnectionNotify"/> is about a connection other than the current one.</summary>
    /// <param name="hash">The hash of the connection that the server has ended; null or empty for the current one.</param>
    internal bool IsAboutOtherConnection(string? hash)
        => !string.IsNullOrEmpty(hash) && transportCommandExecutor?.EncryptionHash is { } currentHash && currentHash != hash;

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
        serviceCalls.Update();
        // Only one per frame, because a burst of notifications must not block the game.
        ProcessNotificationOnce(notificationReceiver?.GetNotification());
        if (!waitingLoad && IsFinishedLogin)
            serviceCalls.KeepAlive();
        battleReporter.Update();
    }

    private void UpdateConnections()
    {
        var now = ServerConnector.UtcNow;
        transportCommandExecutor?.Update(now);
        notificationReceiver?.Update(now);
    }

    /// <summary>
    /// Adjusts the clocks to the server's. If the device's clock was changed by more than 5 minutes, ends the session and returns false.
    /// </summary>
    private bool TrySynchronizeClock()
    {
        if (Interlocked.Exchange(ref serverTimeSample, null) is not { } sample || ignoreServerTime)
            return true;
        var now = sample.UtcTime + ServerConnector.GetAge(sample.Timestamp);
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
        // Logic steps also set this time, but the player's record is loaded before the first one.
        TimeService.CommandTime = GetCommandTime();
        return true;
    }

    private void CheckMonitoringClientLog()
    {
        if (IsMonitoringClientLog)
            ClientLogManager.SendLog();
    }

    /// <summary>A time from the server, and the local timestamp of its arrival.</summary>
    private record ServerTimeSample(DateTime UtcTime, long Timestamp);
}
