using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Tovari.Server;

/// <summary>Network faults to simulate, in each direction: loss and duplicates in percent, delay and jitter in milliseconds.</summary>
public sealed record ConnectionFaults(int LossPercent = 0, int Delay = 0, int Jitter = 0, int DuplicatePercent = 0)
{
    /// <summary>How long the connection is cut once a minute.</summary>
    public TimeSpan InterruptionPerMinute { get; init; }
}

/// <summary>A UDP proxy that loses, delays and repeats datagrams between clients and a local server.</summary>
public sealed class FaultyProxy : IDisposable
{
    private static readonly TimeSpan InterruptionInterval = TimeSpan.FromMinutes(1);

    private readonly ConnectionFaults faults;
    private readonly ConnectionClock clock;

    /// <summary>The proxy's ports, by the address and port of the server to which they forward.</summary>
    private readonly ConcurrentDictionary<(IPAddress Address, int Port), ProxyPort> ports = [];
    private readonly DateTime start = DateTime.UtcNow;

    /// <param name="port">The proxy's port for requests; 0 for any free one.</param>
    /// <param name="serverPort">The server's port for requests.</param>
    public FaultyProxy(ConnectionFaults faults, ConnectionClock clock, int port, int serverPort)
    {
        (this.faults, this.clock) = (faults, clock);
        ServerSockets.OpenPorts(port, () =>
        {
            Port = port;
            foreach (var address in ServerSockets.Addresses)
            {
                Port = OpenPort(address, Port, serverPort);
                OpenPort(address, Port + ServerSockets.NotificationPortOffset, serverPort + ServerSockets.NotificationPortOffset);
            }
        }, Dispose);
    }

    /// <summary>The proxy's port for requests.</summary>
    public int Port { get; private set; }

    public void Dispose()
    {
        foreach (var port in ports.Values)
            port.Dispose();
        ports.Clear();
    }

    private int OpenPort(IPAddress address, int port, int serverPort)
        => (ports[(address, serverPort)] = new ProxyPort(this, address, port, serverPort, isForUDPListener: true)).Port;

    /// <summary>
    /// Whether the connection is cut now: by <see cref="clock"/>, or by the interruption at the end of each minute since <see cref="start"/>.
    /// </summary>
    private bool IsDisconnected => clock.IsDisconnected || faults.InterruptionPerMinute > TimeSpan.Zero && (DateTime.UtcNow - start).Ticks % InterruptionInterval.Ticks >= (InterruptionInterval - faults.InterruptionPerMinute).Ticks;

    private void Forward(ReadOnlySpan<byte> data, Socket socket, IPEndPoint target)
    {
        if (IsDisconnected || Random.Shared.Next(100) < faults.LossPercent)
            return;
        var datagram = data.ToArray();
        for (var copies = Random.Shared.Next(100) < faults.DuplicatePercent ? 2 : 1; copies > 0; copies--)
            _ = SendLaterAsync(datagram, faults.Delay + Random.Shared.Next(faults.Jitter + 1), socket, target);
    }

    private static async Task SendLaterAsync(byte[] datagram, int delay, Socket socket, IPEndPoint target)
    {
        if (delay > 0)
            await Task.Delay(delay).ConfigureAwait(false);
        try
        {
            socket.SendTo(datagram, target);
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // Treat the datagram as lost. The socket may have been closed during the delay.
        }
    }

    /// <summary>
    /// Forwards one port of the server. Each client gets a separate socket to the server, so that each reply can be forwarded to its client.
    /// </summary>
    private sealed class ProxyPort : IDisposable
    {
        private readonly FaultyProxy proxy;
        private readonly Socket clientSideSocket;
        private readonly IPEndPoint serverEndPoint;

        /// <summary>Whether a <see cref="UDPListener"/> uses the server's port. Its replies need <see cref="RedirectReply"/>.</summary>
        private readonly bool isForUDPListener;
        private readonly ConcurrentDictionary<IPEndPoint, Socket> serverSideSockets = [];

        public ProxyPort(FaultyProxy proxy, IPAddress address, int port, int serverPort, bool isForUDPListener)
        {
            (this.proxy, this.isForUDPListener, serverEndPoint) = (proxy, isForUDPListener, new IPEndPoint(address, serverPort));
            clientSideSocket = ReliableUDPClient.CreateUDPSocket(address, port);
            new AsyncObjectListener(clientSideSocket, (data, length, from) =>
            {
                if (data != null)
                    proxy.Forward(data.AsSpan(0, length), serverSideSockets.GetOrAdd(from!, OpenSocket), serverEndPoint);
                return data == null;
            }).TryInitialize();
        }

        public int Port => ((IPEndPoint)clientSideSocket.LocalEndPoint!).Port;

        public void Dispose()
        {
            clientSideSocket.Dispose();
            foreach (var socket in serverSideSockets.Values)
                socket.Dispose();
        }

        private Socket OpenSocket(IPEndPoint client)
        {
            var socket = ReliableUDPClient.CreateUDPSocket(serverEndPoint.Address, 0);
            new AsyncObjectListener(socket, (data, length, _) =>
            {
                if (data == null)
                    return true;
                if (isForUDPListener)
                    RedirectReply(data.AsSpan(0, length));
                proxy.Forward(data.AsSpan(0, length), clientSideSocket, client);
                return false;
            }).TryInitialize();
            return socket;
        }

        /// <summary>
        /// If the listener has accepted a connection, its reply contains the port on which the connection continues. Replaces that port with one of
        /// the proxy, so that all datagrams go through the proxy.
        /// </summary>
        private void RedirectReply(Span<byte> reply)
        {
            if (BinaryPrimitives.ReadUInt16LittleEndian(reply) is not UDPListener.REFUSED_PORT and var port)
            {
                var next = proxy.ports.GetOrAdd((serverEndPoint.Address, port), key => new ProxyPort(proxy, key.Address, 0, key.Port, isForUDPListener: false));
                BinaryPrimitives.WriteUInt16LittleEndian(reply, (ushort)next.Port);
            }
        }
    }
}
