namespace Tovari.Server;

/// <summary>A server that clients of this machine reach over the network, by a line that can be made bad.</summary>
public sealed class OnlineServer : IDisposable
{
    private readonly ServerSockets sockets;
    private readonly BadLine line;

    /// <param name="port">Any free one below 1.</param>
    /// <param name="clock">That of the lines to a former server in its place; null for one of its own.</param>
    public OnlineServer(GameServer game, int port = 0, LineFaults? faults = null, LineClock? clock = null)
    {
        (Game, Clock) = (game, clock ?? new LineClock());
        sockets = new ServerSockets(game, Clock);
        line = new BadLine(faults ?? new LineFaults(), Clock, port, sockets.Port);
    }

    public GameServer Game { get; }

    public int Port => line.Port;

    public LineClock Clock { get; }

    /// <inheritdoc cref="LineClock.Step"/>
    public void Step()
    {
        Clock.Step();
        if (Clock.IsCut)
            sockets.UpdateLines();
    }

    public void Dispose()
    {
        sockets.Dispose();
        line.Dispose();
        Game.Dispose();
    }
}
