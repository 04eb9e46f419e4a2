using System.Collections.Concurrent;

namespace Tovari.Server;

/// <summary>Leads a game to a server in the same process: the bytes are those of the wire, without a line between.</summary>
public sealed class LocalLink(GameServer server) : ServerLink
{
    private LocalConnection? connection;

    /// <summary>How far the server's clock was moved since the game began. It isn't told so: a game ends when it hears of a jump.</summary>
    public TimeSpan Jump { get; set; }

    public override TransportCommandExecutor Connect(ServerInfo info, Action connected)
    {
        connection = new LocalConnection(server, this);
        connected();
        return connection;
    }

    public override NotificationReceiver Listen(ServerInfo info, UserCertification certification) => new LocalNotices(connection!);

    /// <summary>Ends the connection as a lost line would.</summary>
    public void Cut() => connection!.Close();
}

public sealed class LocalConnection : TransportCommandExecutor
{
    private readonly GameServer server;

    public LocalConnection(GameServer server, LocalLink? link = null)
    {
        this.server = server;
        Session = server.Open((result, time) =>
        {
            Receive(result);
            Receive(link == null ? time : SerializeUtils.GetByteArray((long)SerializeUtils.GetObjectInternal(time)! - (long)link.Jump.TotalMilliseconds));
        });
    }

    internal ClientSession Session { get; }

    public override void Close()
    {
        AbandonAll();
        server.Post(Session.Leave);
    }

    protected override void Enqueue(TransportFuture future, byte[] request)
    {
        Await(future);
        if (!IsDisconnection)
            server.Post(Session, request);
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

    public LocalNotices(LocalConnection connection)
    {
        this.connection = connection;
        connection.Session.Listen(waiting.Enqueue);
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
