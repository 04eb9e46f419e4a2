using System.Collections.Concurrent;

namespace Tovari.Server;

/// <summary>Connects a game to a server in the same process. They exchange the same bytes as over a network.</summary>
public sealed class LocalLink(GameServer server) : ServerConnector
{
    private readonly ConcurrentQueue<Action> held = [];
    private LocalConnection? connection;

    /// <summary>Whether answers and notifications wait for <see cref="WaitForAnswers"/>, so that each run delivers them in the same frame.</summary>
    public bool HoldsAnswers { get; init; }

    /// <summary>
    /// How far the server's clock was moved since the game began. Subtracted from the times that the game receives, because a jump would end its
    /// session.
    /// </summary>
    public TimeSpan Jump { get; set; }

    /// <summary>Whether the game isn't connected.</summary>
    public bool IsCut => connection is not { IsDisconnection: false };

    public override TimeSpan GetAge(long timestamp) => default;

    public override TransportCommandExecutor Connect(ServerInfo info, Action connected)
    {
        connection = new LocalConnection(server, this);
        connected();
        return connection;
    }

    public override NotificationReceiver Listen(ServerInfo info, UserCertification certification) => new LocalNotices(connection!, this);

    /// <summary>Waits until the server has answered all requests, then delivers the answers and notifications.</summary>
    public void WaitForAnswers()
    {
        server.Do(static () => { });
        while (connection is { IsAwaiting: true })
        {
            // Another thread is checking a battle.
            Thread.Sleep(1);
            server.Do(static () => { });
        }
        // The server runs its timers after the answers, and they may send notifications.
        server.Do(static () => { });
        while (held.TryDequeue(out var arrival))
            arrival();
    }

    internal void Arrive(Action arrival)
    {
        if (HoldsAnswers)
            held.Enqueue(arrival);
        else
            arrival();
    }

    /// <summary>Ends the connection, if there is one, as a network failure would.</summary>
    public void Cut() => connection?.Close();
}

public sealed class LocalConnection : TransportCommandExecutor
{
    private readonly GameServer server;
    private int asked;
    private volatile int answered;

    public LocalConnection(GameServer server, LocalLink? link = null)
    {
        this.server = server;
        Session = server.Open((result, time) =>
        {
            if (link == null)
                Receive(result, time);
            else
                link.Arrive(() => Receive(result, SerializeUtils.GetByteArray((long)SerializeUtils.GetObjectInternal(time)! - (long)link.Jump.TotalMilliseconds)));
            answered++;
        });
    }

    internal ClientSession Session { get; }

    internal bool IsAwaiting => asked > answered;

    public override void Close()
    {
        AbandonAll();
        server.Post(Session.Leave);
    }

    protected override void Enqueue(TransportFuture future, byte[] request)
    {
        Await(future);
        if (IsDisconnection)
            return;
        asked++;
        server.Post(Session, request);
    }

    private void Receive(byte[] result, byte[] time)
    {
        Receive(result);
        Receive(time);
    }

    private void Receive(byte[] bytes)
    {
        if (!IsDisconnection)
            OnRead(SerializeUtils.GetObjectInternal(bytes));
    }
}

internal sealed class LocalNotices : NotificationReceiver
{
    private readonly ConcurrentQueue<byte[]> waiting = [];
    private readonly LocalConnection connection;

    public LocalNotices(LocalConnection connection, LocalLink link)
    {
        this.connection = connection;
        connection.Session.Listen(notice => link.Arrive(() => waiting.Enqueue(notice)));
    }

    public override bool IsDisconnection => connection.IsDisconnection;

    public override void Update(DateTime utcNow)
    {
    }

    public override object? GetNotification() => waiting.TryDequeue(out var notice) ? SerializeUtils.GetObjectInternal(notice) : null;

    public override void Close()
    {
    }
}
