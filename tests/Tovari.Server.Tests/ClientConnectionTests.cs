/*
 * Connects clients to an OnlineServer through real sockets on the loopback address and checks lost
 * packets, interruptions, refusals and replaced logins. A test first sets the server field, then
 * calls Connect and gives the session to a TestClient. From then on, a timer calls Update, which
 * moves the server, the sessions and the notification receiver forward, while the test thread
 * waits with Polling. Both threads share the list of sessions, which is locked while it is changed
 * or stepped through.
 */
using System.Buffers.Binary;
using System.Net;

namespace Tovari.Server;

/// <summary>Tests clients that reach the server over the network.</summary>
public sealed class ClientConnectionTests : IDisposable
{
    private readonly List<ServerSession> sessions = [];
    /// <summary>
    /// Calls Update every 4 milliseconds on a pool thread. Without it, neither the server nor the
    /// sessions would be stepped and the waiting tests would time out.
    /// </summary>
    private readonly System.Threading.Timer frames;
    /// <summary>
    /// Stays null until a test creates it. Connect needs it, so the list of sessions is empty as
    /// long as there is no server.
    /// </summary>
    private OnlineServer? server;
    private ServerNotificationReceiver? notificationReceiver;

    /// <summary>
    /// Runs once before the first test, because the time provider is static and shared by all
    /// clients.
    /// </summary>
    static ClientConnectionTests() => ReliableUDPClient.Time = new StallTolerantTimeProvider();

    public ClientConnectionTests() => frames = new(_ => Update(), null, 4, 4);

    public void Dispose()
    {
        // The timer is stopped first, so that no new ticks are started for sessions and a server
        // that are being closed.
        frames.Dispose();
        notificationReceiver?.Close();
        sessions.ForEach(static session => session.Close());
        server?.Dispose();
    }

    [Fact]
    public void Session_survives_packet_loss_and_a_temporary_interruption()
    {
        server = new OnlineServer(new GameServer(), faults: new ConnectionFaults(LossPercent: 5, Delay: 10, Jitter: 40, DuplicatePercent: 5));
        var connection = Connect();
        using var player = new TestClient(server.GameServer, "アオイ", connection);
        var receiver = ConnectNotificationReceiver(player, connection);
        for (var i = 0; i < 20; i++)
        {
            // Cuts the connection halfway, before the eleventh command. 25 seconds must be
            // survived, whereas the 45 seconds in the next test must end the connection.
            if (i == 10)
                CutConnection(25);
            player.ExecuteCommand(new ChangeCardLockCommand { TargetLockCardId = player.PlayerRecord.Cards[i % player.PlayerRecord.Cards.Count].Id });
        }
        byte[]? record = null;
        server.GameServer.RunOnServer(() => record = SerializeUtils.GetByteArray(player.Account.Player));
        // No difference means that every command took effect once and in order, although packets
        // were lost, delayed and duplicated.
        Assert.Null(RecordComparison.FindDifference(record!, SerializeUtils.GetByteArray(player.PlayerRecord)));
        Assert.Empty(server.GameServer.Errors);
        Assert.False(receiver.IsDisconnection);
    }

    [Fact]
    public void Dead_connection_closes_on_both_sides_and_allows_a_new_login()
    {
        server = new OnlineServer(new GameServer());
        var lost = Connect();
        using var player = new TestClient(server.GameServer, "ユズ", lost);
        CutConnection(45);
        // Isn't awaited, because the connection is cut. The request must end with an exception
        // once the connection is given up, instead of staying open forever.
        var answer = lost.Execute(new PingCommand());

        Polling.WaitUntil(() => lost.IsDisconnection && player.Account.Session == null, "The interrupted connection is still open on the client or on the server");
        Assert.NotNull(answer.Exception);
        // The interruption affects all connections, so a new login can only succeed after its end.
        Polling.WaitUntil(() => !server.Clock.IsDisconnected, "The interruption of the connection never ended");
        using var again = new TestClient(server.GameServer, player.Certification, Connect());
        Assert.Equal("ユズ", again.PlayerRecord.Name);
    }

    [Fact]
    public void Full_server_refuses_a_new_connection()
    {
        using var game = new GameServer();
        // With a limit of 0 the server is full from the start, so the first login request is
        // already refused.
        using var sockets = new ServerSockets(game, new ConnectionClock()) { MaxConnections = 0 };
        using var client = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        client.SendTo(UDPListener.GetLoginBytes(-1, "", 1), new IPEndPoint(IPAddress.Loopback, sockets.Port));
        // Receives only when data has arrived, so a silent server leads to this message.
        Polling.WaitUntil(() => client.Available > 0, "The server didn't answer");
        var reply = new byte[4];
        client.Receive(reply);
        // The answer starts with a port number as two little-endian bytes. A reserved value in its
        // place tells the client that it was refused.
        Assert.Equal(UDPListener.REFUSED_PORT, BinaryPrimitives.ReadUInt16LittleEndian(reply));
    }

    [Fact]
    public void New_login_disconnects_and_notifies_the_previous_session()
    {
        server = new OnlineServer(new GameServer());
        var first = Connect();
        using var player = new TestClient(server.GameServer, "ハルト", first);
        var receiver = ConnectNotificationReceiver(player, first);

        using var again = new TestClient(server.GameServer, player.Certification, Connect());

        object? notice = null;
        // Reads on until the right type appears, because maintenance notices from connecting the
        // receiver can still be waiting before it.
        Polling.WaitUntil(() => (notice = receiver.GetNotification()) is DisconnectionNotify, "The previous session received no notification");
        // The hash names the connection that was replaced, here the first one and not the new one.
        Assert.Equal(first.EncryptionHash, ((DisconnectionNotify)notice!).Hash);
        Assert.Throws<VokServiceException>(() => player.SendRequest(new GetPlayerCommand()));
        Assert.Equal(player.Certification.UserId, again.SendRequest(new GetPlayerCommand()).Id);
    }

    private ServerNotificationReceiver ConnectNotificationReceiver(TestClient player, ServerSession session)
    {
        // Waits for a first notification, because connecting can take several attempts if datagrams are lost.
        var receiver = notificationReceiver = new ServerNotificationReceiver(new IPEndPoint(session.Connection!.RemoteAddress, server!.Port + ServerSockets.NotificationPortOffset), player.Certification);
        // Each attempt sends another notice, so more than one can arrive. Later readers of the
        // receiver must expect leftovers.
        Assert.True(Polling.TryWaitUntil(() => Notify(new MaintenanceNotify()) && receiver.GetNotification() is MaintenanceNotify), $"No notification arrived. The client's connection is {(receiver.IsDisconnection ? "closed" : "open")}, and the server {(player.Account.Session?.IsClientListening == true ? "is connected" : "isn't connected")}");
        return receiver;

        // Returns true so that it can stand before && in the polled condition. The pause gives the
        // notice time to arrive before the receiver is checked.
        bool Notify(object message)
        {
            server.GameServer.RunOnServer(() => player.Account.Session!.Notify(message));
            Thread.Sleep(50);
            return true;
        }
    }

    /// <summary>Interrupts all connections. Meanwhile, the clock of both ends runs faster, so the test takes less time.</summary>
    private void CutConnection(int seconds)
    {
        server!.Clock.Disconnect(TimeSpan.FromSeconds(seconds));
        // Returns only when the interruption has begun, so that whatever the caller sends next
        // falls into it.
        Polling.WaitUntil(() => server.Clock.IsDisconnected, "The connection wasn't interrupted");
    }

    /// <summary>
    /// Needs the server field to be set. The session joins the list before it connects, because
    /// only Update drives it through the handshake.
    /// </summary>
    private ServerSession Connect()
    {
        var connected = new ManualResetEventSlim();
        var session = new ServerSession(connected.Set);
        lock (sessions)
            sessions.Add(session);
        session.Connect([IPAddress.IPv6Loopback, IPAddress.Loopback], server!.Port);
        Polling.WaitUntil(() => connected.IsSet, "The client couldn't connect");
        return session;
    }

    /// <summary>
    /// The lock also keeps two ticks apart if one takes longer than 4 milliseconds. All ends get
    /// the time of the server's clock, so they speed up together during an interruption.
    /// </summary>
    private void Update()
    {
        lock (sessions)
        {
            server?.Step();
            sessions.ForEach(session => session.Update(server!.Clock.UtcNow));
            notificationReceiver?.Update(server!.Clock.UtcNow);
        }
    }
}
