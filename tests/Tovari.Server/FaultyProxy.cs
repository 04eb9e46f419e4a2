using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Tovari.Server;

/// <summary>How bad the line is, each way. Shares are in percent.</summary>
public sealed record LineFaults(int Loss = 0, int Delay = 0, int Jitter = 0, int Duplicate = 0)
{
    /// <summary>Once a minute the line is dead for so long.</summary>
    public TimeSpan Cut { get; init; }
}

/// <summary>Stands between clients and the doors of a server on this machine, and treats their datagrams as a line does.</summary>
public sealed class BadLine : IDisposable
{
    private static readonly TimeSpan Round = TimeSpan.FromMinutes(1);

    private readonly LineFaults faults;
    private readonly LineClock clock;
    private readonly ConcurrentDictionary<(IPAddress Address, int Port), Passage> passages = [];
    private readonly DateTime start = DateTime.UtcNow;

    /// <inheritdoc cref="ServerSockets(GameServer, LineClock, int)"/>
    public BadLine(LineFaults faults, LineClock clock, int port, int serverPort)
    {
        (this.faults, this.clock) = (faults, clock);
        ServerSockets.OpenAll(port, () =>
        {
            Port = port;
            foreach (var address in ServerSockets.Addresses)
            {
                Port = Open(address, Port, serverPort);
                Open(address, Port + ServerSockets.NoticePort, serverPort + ServerSockets.NoticePort);
            }
        }, Dispose);
    }

    /// <summary>Where clients find the server.</summary>
    public int Port { get; private set; }

    public void Dispose()
    {
        foreach (var passage in passages.Values)
            passage.Dispose();
        passages.Clear();
    }

    private int Open(IPAddress address, int port, int serverPort)
        => (passages[(address, serverPort)] = new Passage(this, address, port, serverPort, isDoor: true)).Port;

    private bool IsDead => clock.IsCut || faults.Cut > TimeSpan.Zero && (DateTime.UtcNow - start).Ticks % Round.Ticks >= (Round - faults.Cut).Ticks;

    private void Pass(ReadOnlySpan<byte> data, Socket through, IPEndPoint to)
    {
        if (IsDead || Random.Shared.Next(100) < faults.Loss)
            return;
        var datagram = data.ToArray();
        for (var copies = Random.Shared.Next(100) < faults.Duplicate ? 2 : 1; copies > 0; copies--)
            _ = SendLaterAsync(datagram, faults.Delay + Random.Shared.Next(faults.Jitter + 1), through, to);
    }

    private static async Task SendLaterAsync(byte[] datagram, int delay, Socket through, IPEndPoint to)
    {
        if (delay > 0)
            await Task.Delay(delay).ConfigureAwait(false);
        try
        {
            through.SendTo(datagram, to);
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // Lost, like others.
        }
    }

    /// <summary>One port of the server as clients see it. Each client has a socket of its own behind it, so that the server can tell them apart.</summary>
    private sealed class Passage : IDisposable
    {
        private readonly BadLine line;
        private readonly Socket toClients;
        private readonly IPEndPoint server;
        private readonly bool isDoor;
        private readonly ConcurrentDictionary<IPEndPoint, Socket> toServer = [];

        public Passage(BadLine line, IPAddress address, int port, int serverPort, bool isDoor)
        {
            (this.line, this.isDoor, server) = (line, isDoor, new IPEndPoint(address, serverPort));
            toClients = ReliableUDPClient.CreateUDPSocket(address, port);
            new AsyncObjectListener(toClients, (data, length, from) =>
            {
                if (data != null)
                    line.Pass(data.AsSpan(0, length), toServer.GetOrAdd(from!, OpenWayBack), server);
                return data == null;
            }).TryInitialize();
        }

        public int Port => ((IPEndPoint)toClients.LocalEndPoint!).Port;

        public void Dispose()
        {
            toClients.Dispose();
            foreach (var socket in toServer.Values)
                socket.Dispose();
        }

        private Socket OpenWayBack(IPEndPoint client)
        {
            var socket = ReliableUDPClient.CreateUDPSocket(server.Address, 0);
            new AsyncObjectListener(socket, (data, length, _) =>
            {
                if (data == null)
                    return true;
                if (isDoor)
                    LeadOn(data.AsSpan(0, length));
                line.Pass(data.AsSpan(0, length), toClients, client);
                return false;
            }).TryInitialize();
            return socket;
        }

        /// <summary>A door's reply names the port where the connection goes on. That one lies behind this line, too.</summary>
        private void LeadOn(Span<byte> reply)
        {
            if (BinaryPrimitives.ReadUInt16LittleEndian(reply) is not UDPListener.REFUSED and var port)
            {
                var next = line.passages.GetOrAdd((server.Address, port), key => new Passage(line, key.Address, 0, key.Port, isDoor: false));
                BinaryPrimitives.WriteUInt16LittleEndian(reply, (ushort)next.Port);
            }
        }
    }
}
