using System.Collections.Concurrent;

namespace Tovari.Server;

/// <summary>Leads a game to a server in the same process: the bytes are those of the wire, without a line between.</summary>
public sealed class LocalLink(GameServer server) : ServerLink
{
    private readonly ConcurrentQueue<Action> held = [];
    private LocalConnection? connection;

    /// <summary>Nothing that the server says arrives but with <see cref="WaitForAnswers"/>, so that it always comes in the same frame.</summary>
    public bool HoldsAnswers { get; init; }

    /// <summary>How far the server's clock was moved since the game began. It isn't told so: a game ends when it hears of a jump.</summary>
    public TimeSpan Jump { get; set; }

    /// <summary>Whether there is no connection, or none any more.</summary>
    public bool IsCut => connection is not { IsDisconnection: false };

    public override TimeSpan GetAge(long timestamp) => default;

    public override TransportCommandExecutor Connect(ServerInfo info, Action connected)
    {
        connection = new LocalConnection(server, this);
        connected();
        return connection;
    }

    public override NotificationReceiver Listen(ServerInfo info, UserCertification certification) => new LocalNotices(connection!, this);

    /// <summary>Waits until the server has nothing more to say at this time, and hands over what it said.</summary>
    public void WaitForAnswers()
    {
        server.Do(static () => { });
        while (connection is { IsAwaiting: true })
        {
            // Somebody else judges a battle.
            Thread.Sleep(1);
            server.Do(static () => { });
        }
        // Its timers come after its answers.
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

    /// <summary>Ends the connection as a lost line would, if there is one.</summary>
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
