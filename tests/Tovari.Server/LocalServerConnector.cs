using System.Collections.Concurrent;

namespace Tovari.Server;

/// <summary>Connects a game to a server in the same process. They exchange serialized messages, as over a network.</summary>
public sealed class LocalServerConnector(GameServer server) : ServerConnector
{
    private readonly ConcurrentQueue<Action> delayedDeliveries = [];
    private LocalConnection? connection;

    /// <summary>
    /// Whether answers and notifications wait until <see cref="WaitForAnswers"/> delivers them, so that they arrive in the same frame in each test
    /// run.
    /// </summary>
    public bool DelaysAnswers { get; init; }

    /// <summary>
    /// How far the server's clock was moved since the game began. Subtracted from the server time in each answer, because a jump would end the game's
    /// session.
    /// </summary>
    public TimeSpan ClockOffset { get; set; }

    /// <summary>Whether the game has no connection. Also true before it has connected for the first time.</summary>
    public bool IsDisconnected => connection is not { IsDisconnection: false };

    public override TimeSpan GetAge(long timestamp) => default;

    public override TransportCommandExecutor Connect(ServerInfo info, Action onConnected)
    {
        connection = new LocalConnection(server, this);
        onConnected();
        return connection;
    }

    public override NotificationReceiver OpenNotificationConnection(ServerInfo info, UserCertification certification) => new LocalNotificationReceiver(connection!, this);

    /// <summary>Waits until the server has answered all requests, then delivers the answers and notifications.</summary>
    public void WaitForAnswers()
    {
        server.RunOnServer(static () => { });
        while (connection is { IsAwaitingAnswer: true })
        {
            // An answer is only missing now if another thread is still simulating a battle to check it.
            Thread.Sleep(1);
            server.RunOnServer(static () => { });
        }
        // Waits for the timers, too: the server runs them after each request, and they may send notifications.
        server.RunOnServer(static () => { });
        while (delayedDeliveries.TryDequeue(out var delivery))
            delivery();
    }

    internal void Deliver(Action delivery)
    {
        if (DelaysAnswers)
            delayedDeliveries.Enqueue(delivery);
        else
            delivery();
    }

    /// <summary>Ends the connection, if there is one, as a network failure would.</summary>
    public void Disconnect() => connection?.Close();
}

public sealed class LocalConnection : TransportCommandExecutor
{
    private readonly GameServer server;
    private int requestCount;
    private volatile int answerCount;

    public LocalConnection(GameServer server, LocalServerConnector? connector = null)
    {
        this.server = server;
        Session = server.OpenSession((result, time) =>
        {
            if (connector == null)
                Receive(result, time);
            else
                connector.Deliver(() => Receive(result, SerializeUtils.GetByteArray((long)SerializeUtils.GetObjectInternal(time)! - (long)connector.ClockOffset.TotalMilliseconds)));
            answerCount++;
        });
    }

    internal ClientSession Session { get; }

    internal bool IsAwaitingAnswer => requestCount > answerCount;

    public override void Close()
    {
        FailUnansweredRequests();
        server.Post(Session.LogOut);
    }

    protected override void Enqueue(TransportFuture future, byte[] request)
    {
        AddUnansweredRequest(future);
        if (IsDisconnection)
            return;
        requestCount++;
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

internal sealed class LocalNotificationReceiver : NotificationReceiver
{
    private readonly ConcurrentQueue<byte[]> waiting = [];
    private readonly LocalConnection connection;

    public LocalNotificationReceiver(LocalConnection connection, LocalServerConnector connector)
    {
        this.connection = connection;
        connection.Session.StartNotifications(notice => connector.Deliver(() => waiting.Enqueue(notice)));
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
