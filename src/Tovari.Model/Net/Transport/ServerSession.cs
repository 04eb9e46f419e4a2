using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>A session over a network connection. Requests can be made immediately: they are sent when the connection is established.</summary>
public sealed class ServerSession : TransportCommandExecutor
{
    /// <summary>The credential for connecting. The user is only sent with the login, which is an ordinary request.</summary>
    private static readonly UserCertification Nobody = new() { UserId = -1, Hash = "" };

    private readonly Action onConnected;
    private readonly PoissonQueue<byte[]> requests;
    private readonly ManualResetEventSlim isDecided = new();
    private readonly Lock asking = new();
    private readonly Lock connecting = new();

    /// <summary>
    /// The session state for reading answers on network threads. Reading a record calculates what its town has produced in the meantime,
    /// which needs the game's clock.
    /// </summary>
    private readonly SessionState reading = new() { Clock = TimeService.Clock };
    private ObjectStream? stream;
    private int attempts;
    private int isClosed;

    /// <param name="onConnected">Called when the connection is established, on a background thread.</param>
    public ServerSession(Action onConnected)
    {
        this.onConnected = onConnected;
        requests = new PoissonQueue<byte[]>(Write);
    }

    /// <summary>Null until the connection is established.</summary>
    public IPClient? Line { get; private set; }

    public override string? EncryptionHash => Line?.EncryptionHash;

    /// <summary>
    /// Tries an IPv6 and an IPv4 address in parallel and keeps the faster connection, because in many networks only one of the two works.
    /// </summary>
    /// <param name="udp">False for TCP, which tries the addresses one after the other.</param>
    public void Connect(IReadOnlyList<IPAddress> addresses, int port, bool udp = true)
    {
        if (Line != null)
            return;
        var chosen = addresses.Where(static address => address.AddressFamily is AddressFamily.InterNetworkV6 or AddressFamily.InterNetwork)
            .DistinctBy(static address => address.AddressFamily).ToList();
        if (chosen.Count == 0)
        {
            LogService.LogWarning("Nothing to connect to?");
            Close();
            return;
        }
        if (!udp)
        {
            attempts = 1;
            _ = ConnectToTcpAsync([.. chosen], port);
            return;
        }
        attempts = chosen.Count;
        foreach (var address in chosen)
            NetworkUtils.ConnectToUDPAsync(EndAttempt, new IPEndPoint(address, port), Nobody, null, NetworkUtils.ATTEMPTS);
    }

    public override void Update(DateTime utcNow)
    {
        if (Line is not { } line)
            return;
        line.Update(utcNow);
        if (!line.Connected)
            Close();
    }

    /// <summary>Requests without an answer fail with an exception.</summary>
    public override void Close()
    {
        if (Interlocked.Exchange(ref isClosed, 1) != 0)
            return;
        AbandonAll();
        isDecided.Set();
        requests.Close();
        lock (connecting)
            Line?.Leave();
        LogService.LogOnClient("TCP切断(Close) " + nameof(TransportCommandExecutor));
    }

    protected override void Enqueue(TransportFuture future, byte[] request)
    {
        if (future.Request is ServiceFunctionCommand command)
            LogService.LogOnClient($"コマンド送信 {command.CommandTime.ToString(TimeService.LOG_FORMAT)} {command}");
        // Both queues must have the same order, because answers have no ids and are assigned to requests by their order.
        lock (asking)
        {
            Await(future);
            requests.Enqueue(request);
        }
    }

    private async Task ConnectToTcpAsync(IPAddress[] addresses, int port)
    {
        if (await TcpClientWrapper.ConnectAsync(addresses, port).ConfigureAwait(false) is { } line)
            EndAttempt(line);
        else
            Close();
    }

    private void EndAttempt(IPClient? line)
    {
        bool isFirst, isLastHope;
        lock (connecting)
        {
            isFirst = line != null && Line == null && !IsDisconnection;
            isLastHope = --attempts == 0 && Line == null && !isFirst;
            if (isFirst)
                Begin(line!);
            else
                line?.Leave();
        }
        if (isFirst)
            onConnected();
        if (!isLastHope)
            return;
        LogService.LogWarning("Failed to ConnectToUDP!");
        Close();
    }

    private void Begin(IPClient line)
    {
        Line = line;
        stream = new ObjectStream(line.GetStream(), false);
        stream.Listen(message => OnRead(Read(message)), Close);
        isDecided.Set();
    }

    private object? Read(byte[] message)
    {
        var before = SessionState.Current;
        SessionState.Use(reading);
        try
        {
            return SerializeUtils.GetObjectInternal(message);
        }
        finally
        {
            SessionState.Use(before);
        }
    }

    private void Write(byte[] request)
    {
        isDecided.Wait();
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
