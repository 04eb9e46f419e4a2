using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Tovari.Server;

/// <summary>
/// The server's doors on this machine, for both address families: one port for requests, and three further one on which the server
/// speaks by itself.
/// </summary>
public sealed class ServerSockets : IDisposable
{
    public const int NoticePort = 3;
    private const int Tries = 100;

    private static readonly TimeSpan Step = TimeSpan.FromMilliseconds(50);

    /// <summary>Nobody from outside: credentials can be read on the way.</summary>
    public static readonly IPAddress[] Addresses = Socket.OSSupportsIPv6 ? [IPAddress.Loopback, IPAddress.IPv6Loopback] : [IPAddress.Loopback];

    private readonly GameServer server;
    private readonly LineClock clock;
    private readonly List<UDPListener> doors = [];
    private readonly ConcurrentDictionary<ReliableUDPClient, bool> lines = [];
    private readonly System.Threading.Timer timer;

    /// <param name="port">Any whose third neighbour is free, too, below 1.</param>
    public ServerSockets(GameServer server, LineClock clock, int port = 0)
    {
        (this.server, this.clock) = (server, clock);
        OpenAll(port, () =>
        {
            foreach (var address in Addresses)
            {
                // The first one finds the port for all.
                Open(address, doors.Count == 0 ? port : Port, static userId => userId == -1 ? "" : null, Serve);
                Open(address, Port + NoticePort, FindCredential, Speak);
            }
        }, CloseDoors);
        timer = new System.Threading.Timer(_ =>
        {
            // Then whoever hurries the clock updates them with it.
            if (!clock.IsCut)
                UpdateLines();
        }, null, Step, Step);
    }

    public int Port => doors[0].Port;

    /// <summary>More are refused: each takes a socket and a megabyte, and whoever asks needn't show who he is.</summary>
    public int MaxLines { get; init; } = 500;

    public void Dispose()
    {
        timer.Dispose();
        CloseDoors();
        foreach (var line in lines.Keys)
            line.Leave();
    }

    /// <summary>Opens several ports of which the first was chosen freely. The others may be taken: then it tries another first one.</summary>
    internal static void OpenAll(int port, Action open, Action close)
    {
        for (var tries = port > 0 ? 1 : Tries; ; tries--)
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

    private void CloseDoors()
    {
        doors.ForEach(static door => door.Dispose());
        doors.Clear();
    }

    private void Open(IPAddress address, int port, Func<long, string?> findHash, Action<long, ReliableUDPClient> begin)
    {
        var door = new UDPListener(
            (userId, connSeq) =>
            {
                if (lines.Count >= MaxLines)
                    return null;
                var line = new ReliableUDPClient(null, true);
                line.Initialize(UDPListener.GetFinalPass(findHash(userId)!, connSeq), true, address, 0);
                lines.TryAdd(line, true);
                begin(userId, line);
                return line;
            },
            userId => findHash(userId) is { } hash ? UDPListener.GetNewConnectionPass(userId, hash) : []);
        doors.Add(door);
        door.Initialize(address, port);
    }

    private void Serve(long userId, ReliableUDPClient line)
    {
        var stream = new ObjectStream(line.GetStream(), false);
        var session = server.Open((result, time) =>
        {
            Send(stream, result);
            Send(stream, time);
        }, line.EncryptionHash);
        stream.Listen(request => server.Post(session, request), () => server.Post(session.Leave));
    }

    private void Speak(long userId, ReliableUDPClient line)
    {
        var stream = new ObjectStream(line.GetStream(), false);
        server.Post(() => FindSession(userId)?.Listen(notice => Send(stream, notice)));
        stream.Listen(static _ => { }, static () => { });
    }

    private string? FindCredential(long userId)
    {
        string? credential = null;
        server.Do(() => credential = FindSession(userId)?.Credential);
        return credential;
    }

    private ClientSession? FindSession(long userId) => server.Accounts.Find(userId) is { } account ? account.Session ?? account.Waiting : null;

    internal void UpdateLines()
    {
        foreach (var line in lines.Keys)
        {
            line.Update(clock.UtcNow);
            if (line.Closed)
                lines.TryRemove(line, out _);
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
            // The client has gone.
        }
    }
}
