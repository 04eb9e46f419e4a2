using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>A session over a network connection. Requests can be made immediately: they are sent when the connection is established.</summary>
public sealed class ServerSession : TransportCommandExecutor
{
    /// <summary>The credential for connecting. It names no user, because the login only follows later.</summary>
    private static readonly UserCertification AnonymousCredential = new() { UserId = -1, Hash = "" };

    private readonly Action onConnected;
    private readonly PoissonQueue<byte[]> requests;
    private readonly ManualResetEventSlim connectFinished = new();
    private readonly Lock requestLock = new();
    private readonly Lock connectLock = new();

    /// <summary>The session state for reading responses on network threads. Reading a player's record needs the game's clock.</summary>
    private readonly SessionState stateWhileReading = new() { Clock = TimeService.Clock };
    private ObjectStream? stream;
    private int pendingAttempts;
    private int isClosed;

    /// <param name="onConnected">Called when the connection is established, on a background thread.</param>
    public ServerSession(Action onConnected)
    {
        this.onConnected = onConnected;
        requests = new PoissonQueue<byte[]>(Write);
    }

    /// <summary>Null until the connection is established.</summary>
    public IPClient? Connection { get; private set; }

    public override string? EncryptionHash => Connection?.EncryptionHash;

    /// <summary>
    /// Tries one IPv6 and one IPv4 address in parallel, because some networks support only one of the two. Keeps the connection that is established
    /// first.
    /// </summary>
    /// <param name="udp">False for TCP, which tries the addresses one after the other.</param>
    public void Connect(IReadOnlyList<IPAddress> addresses, int port, bool udp = true)
    {
        if (Connection != null)
            return;
        var candidates = addresses.Where(static address => address.AddressFamily is AddressFamily.InterNetworkV6 or AddressFamily.InterNetwork)
            .DistinctBy(static address => address.AddressFamily).ToList();
        if (candidates.Count == 0)
        {
            LogService.LogWarning("Nothing to connect to?");
            Close();
            return;
        }
        if (!udp)
        {
            pendingAttempts = 1;
            _ = ConnectToTcpAsync([.. candidates], port);
            return;
        }
        pendingAttempts = candidates.Count;
        foreach (var address in candidates)
            NetworkUtils.ConnectToUDPAsync(OnAttemptEnded, new IPEndPoint(address, port), AnonymousCredential, null, NetworkUtils.MAX_ATTEMPTS);
    }

    public override void Update(DateTime utcNow)
    {
        if (Connection is not { } connection)
            return;
        connection.Update(utcNow);
        if (!connection.Connected)
            Close();
    }

    /// <summary>Requests without a response fail with an exception.</summary>
    public override void Close()
    {
        if (Interlocked.Exchange(ref isClosed, 1) != 0)
            return;
        FailUnansweredRequests();
        connectFinished.Set();
        requests.Close();
        lock (connectLock)
            Connection?.NotifyAndClose();
        LogService.LogOnClient("TCP切断(Close) " + nameof(TransportCommandExecutor));
    }

    protected override void Enqueue(TransportFuture future, byte[] request)
    {
        if (future.Request is ServiceFunctionCommand command)
            LogService.LogOnClient($"コマンド送信 {command.CommandTime.ToString(TimeService.LOG_FORMAT)} {command}");
        // Both queues must have the same order, because responses have no ids and are assigned to requests by their order.
        lock (requestLock)
        {
            AddUnansweredRequest(future);
            requests.Enqueue(request);
        }
    }

    private async Task ConnectToTcpAsync(IPAddress[] addresses, int port)
    {
        if (await TcpClientWrapper.ConnectAsync(addresses, port).ConfigureAwait(false) is { } connection)
            OnAttemptEnded(connection);
        else
            Close();
    }

    /// <summary>Uses the first connection that is established, and closes any later one.</summary>
    /// <param name="connection">Null if the attempt has failed.</param>
    private void OnAttemptEnded(IPClient? connection)
    {
        bool isFirst, hasFailed;
        lock (connectLock)
        {
            isFirst = connection != null && Connection == null && !IsDisconnection;
            hasFailed = --pendingAttempts == 0 && Connection == null && !isFirst;
            if (isFirst)
                UseConnection(connection!);
            else
                connection?.NotifyAndClose();
        }
        if (isFirst)
            onConnected();
        if (!hasFailed)
            return;
        LogService.LogWarning("Failed to ConnectToUDP!");
        Close();
    }

    private void UseConnection(IPClient connection)
    {
        Connection = connection;
        stream = new ObjectStream(connection.GetStream(), false);
        stream.Listen(message => OnRead(Read(message)), Close);
        connectFinished.Set();
    }

    private object? Read(byte[] message)
    {
        var previousState = SessionState.Current;
        SessionState.Use(stateWhileReading);
        try
        {
            return SerializeUtils.GetObjectInternal(message);
        }
        finally
        {
            SessionState.Use(previousState);
        }
    }

    private void Write(byte[] request)
    {
        connectFinished.Wait();
        if (IsDisconnection)
            return;
        try
        {
            stream!.WriteArray(request);
        }
        catch (Exception error)
        {
            LogService.LogWarning($"TransportCommandExecutor::ProcessQueue::{error.GetType().Name}: {error.Message}");
            Close();
        }
    }
}
