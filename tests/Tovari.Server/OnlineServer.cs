namespace Tovari.Server;

/// <summary>A server that clients on this machine reach through UDP, with optional network faults.</summary>
public sealed class OnlineServer : IDisposable
{
    private readonly ServerSockets sockets;
    private readonly FaultyProxy line;

    /// <param name="port">The port for requests; 0 for any free one.</param>
    /// <param name="clock">The clock of the previous server if this one replaces it; null for a new clock.</param>
    public OnlineServer(GameServer game, int port = 0, LineFaults? faults = null, LineClock? clock = null)
    {
        (Game, Clock) = (game, clock ?? new LineClock());
        sockets = new ServerSockets(game, Clock);
        line = new FaultyProxy(faults ?? new LineFaults(), Clock, port, sockets.Port);
    }

    public GameServer Game { get; }

    public int Port => line.Port;

    public LineClock Clock { get; }

    /// <inheritdoc cref="LineClock.Step"/>
    public void Step()
    {
        Clock.Step();
        if (Clock.IsCut)
            sockets.UpdateConnections();
    }

    public void Dispose()
    {
        sockets.Dispose();
        line.Dispose();
        Game.Dispose();
    }
}
