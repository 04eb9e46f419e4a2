namespace Tovari.Server;

/// <summary>A server that clients on this machine reach through UDP, with optional network faults.</summary>
public sealed class OnlineServer : IDisposable
{
    private readonly ServerSockets sockets;
    private readonly FaultyProxy proxy;

    /// <param name="port">The port for requests; 0 for any free one.</param>
    /// <param name="clock">The clock of the previous server if this one replaces it; null for a new clock.</param>
    public OnlineServer(GameServer game, int port = 0, ConnectionFaults? faults = null, ConnectionClock? clock = null)
    {
        (GameServer, Clock) = (game, clock ?? new ConnectionClock());
        sockets = new ServerSockets(game, Clock);
        proxy = new FaultyProxy(faults ?? new ConnectionFaults(), Clock, port, sockets.Port);
    }

    public GameServer GameServer { get; }

    public int Port => proxy.Port;

    public ConnectionClock Clock { get; }

    /// <summary>Starts and ends the cuts that <see cref="ConnectionClock.Disconnect"/> requests. Must be called repeatedly for this.</summary>
    public void Step()
    {
        Clock.Step();
        if (Clock.IsDisconnected)
            sockets.UpdateConnections();
    }

    public void Dispose()
    {
        sockets.Dispose();
        proxy.Dispose();
        GameServer.Dispose();
    }
}
