using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Tovari.Server;

/// <summary>
/// Accepts connections from this machine. Clients connect to <see cref="Port"/> for requests, and to the port whose number is higher by
/// <see cref="NotificationPortOffset"/> for notifications.
/// </summary>
public sealed class ServerSockets : IDisposable
{
    public const int NotificationPortOffset = 3;
    private const int MaxPortTries = 100;

    private static readonly TimeSpan UpdateInterval = TimeSpan.FromMilliseconds(50);

    /// <summary>Only loopback addresses, because credentials could be read on a network.</summary>
    public static readonly IPAddress[] Addresses = Socket.OSSupportsIPv6 ? [IPAddress.Loopback, IPAddress.IPv6Loopback] : [IPAddress.Loopback];

    private readonly GameServer server;
    private readonly ConnectionClock clock;
    private readonly List<UDPListener> listeners = [];
    private readonly ConcurrentDictionary<ReliableUDPClient, bool> connections = [];
    private readonly System.Threading.Timer timer;

    /// <param name="port">The port for requests; 0 for any free one.</param>
    public ServerSockets(GameServer server, ConnectionClock clock, int port = 0)
    {
        (this.server, this.clock) = (server, clock);
        OpenPorts(port, () =>
        {
            foreach (var address in Addresses)
            {
                // Clients connect for requests before they log in, so with the user id -1 and an empty credential.
                // If no port is given, the first listener chooses it.
                OpenListener(address, listeners.Count == 0 ? port : Port, static userId => userId == -1 ? "" : null, ServeRequests);
                OpenListener(address, Port + NotificationPortOffset, FindCredential, ServeNotifications);
            }
        }, CloseListeners);
        timer = new System.Threading.Timer(_ =>
        {
            // During a cut, OnlineServer updates the connections each time it moves the clock.
            if (!clock.IsDisconnected)
                UpdateConnections();
        }, null, UpdateInterval, UpdateInterval);
    }

    public int Port => listeners[0].Port;

    /// <summary>Limited, because clients can open connections without a credential, and each one needs about a megabyte of memory.</summary>
    public int MaxConnections { get; init; } = 500;

    public void Dispose()
    {
        timer.Dispose();
        CloseListeners();
        foreach (var connection in connections.Keys)
            connection.NotifyAndClose();
    }

    /// <summary>
    /// Opens the ports for requests and notifications. If <paramref name="port"/> is 0 and one of the chosen ports is in use, tries again with other
    /// ports.
    /// </summary>
    internal static void OpenPorts(int port, Action open, Action close)
    {
        for (var tries = port > 0 ? 1 : MaxPortTries; ; tries--)
        {
            try
            {
                open();
                return;
            }
            catch (SocketException)
            {
                close();
                if (tries == 1)
                    throw;
            }
        }
    }

    private void CloseListeners()
    {
        listeners.ForEach(static listener => listener.Dispose());
        listeners.Clear();
    }

    /// <param name="findCredential">Returns the credential with which a user must connect; null to refuse him.</param>
    private void OpenListener(IPAddress address, int port, Func<long, string?> findCredential, Action<long, ReliableUDPClient> onConnected)
    {
        var listener = new UDPListener(
            (userId, connSeq) =>
            {
                if (connections.Count >= MaxConnections)
                    return null;
                var connection = new ReliableUDPClient(null, true);
                connection.Initialize(UDPListener.GetFinalPass(findCredential(userId)!, connSeq), true, address, 0);
                connections.TryAdd(connection, true);
                onConnected(userId, connection);
                return connection;
            },
            userId => findCredential(userId) is { } credential ? UDPListener.GetNewConnectionPass(userId, credential) : []);
        listeners.Add(listener);
        listener.Initialize(address, port);
    }

    private void ServeRequests(long userId, ReliableUDPClient connection)
    {
        var stream = new ObjectStream(connection.GetStream(), false);
        var session = server.OpenSession((result, time) =>
        {
            Send(stream, result);
            Send(stream, time);
        }, connection.EncryptionHash);
        stream.Listen(request => server.Post(session, request), () => server.Post(session.LogOut));
    }

    private void ServeNotifications(long userId, ReliableUDPClient connection)
    {
        var stream = new ObjectStream(connection.GetStream(), false);
        server.Post(() => FindSession(userId)?.StartNotifications(notice => Send(stream, notice)));
        stream.Listen(static _ => { }, static () => { });
    }

    private string? FindCredential(long userId)
    {
        string? credential = null;
        server.RunOnServer(() => credential = FindSession(userId)?.Credential);
        return credential;
    }

    /// <summary>Returns the user's session, or the one that waits until he can log in; null if he has neither.</summary>
    private ClientSession? FindSession(long userId) => server.Accounts.Find(userId) is { } account ? account.Session ?? account.WaitingSession : null;

    internal void UpdateConnections()
    {
        foreach (var connection in connections.Keys)
        {
            connection.Update(clock.UtcNow);
            if (connection.Closed)
                connections.TryRemove(connection, out _);
        }
    }

    private static void Send(ObjectStream stream, byte[] bytes)
    {
        try
        {
            stream.WriteArray(bytes);
        }
        catch (EndOfStreamException)
        {
            // The connection is closed.
        }
    }
}
