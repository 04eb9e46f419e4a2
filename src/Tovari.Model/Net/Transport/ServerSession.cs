using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>The session over a real line. It may be used at once: what is asked before the line stands waits for it.</summary>
public sealed class ServerSession : TransportCommandExecutor
{
    /// <summary>Nobody is known before the login, which comes as a request.</summary>
    private static readonly UserCertification Nobody = new() { UserId = -1, Hash = "" };

    private readonly Action onConnected;
    private readonly PoissonQueue<byte[]> requests;
    private readonly ManualResetEventSlim isDecided = new();
    private readonly Lock asking = new();
    private readonly Lock connecting = new();

    /// <summary>Whoever reads a record counts what its town has made since: by the game's clock, which the threads of the line don't know.</summary>
    private readonly SessionState reading = new() { Clock = TimeService.Clock };
    private ObjectStream? stream;
    private int attempts;
    private int isClosed;

    /// <param name="onConnected">Runs on the thread that learns of it.</param>
    public ServerSession(Action onConnected)
    {
        this.onConnected = onConnected;
        requests = new PoissonQueue<byte[]>(Write);
    }

    /// <summary>Null until the line stands.</summary>
    public IPClient? Line { get; private set; }

    public override string? EncryptionHash => Line?.EncryptionHash;

    /// <summary>Tries one address of each family at once: on many networks one of the two leads nowhere. The faster one is kept.</summary>
    /// <param name="udp">Else over TCP, which tries one address after the other.</param>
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

    /// <summary>What is still unanswered ends with an error.</summary>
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
        // Both queues must have one order: nothing else tells answers apart.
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
