using System.Net;
using System.Net.Sockets;

namespace Tovari;

public sealed partial class ReliableUDPClient
{
    private const int PORT_LOW = 10_000;
    private const int PORT_HIGH = 60_000;
    private const int MAX_BIND_TRIES = 1000;

    /// <summary>In bytes. Large, because datagrams that arrive while the buffer is full are lost.</summary>
    private const int RECEIVE_BUFFER_SIZE = 524_288;

    // The pauses are in milliseconds.
    private const int PAUSE_AFTER_ERROR = 100;
    private const int ERRORS_TO_REBIND = 4;
    private const int REBIND_TRIES = 20;
    private const int REBIND_PAUSE = 10;

    /// <summary>A control code of Windows. Set to false, it keeps a socket usable after sending to a port that can't be reached.</summary>
    private const int SIO_UDP_CONNRESET = unchecked((int)0x9800000C);

    private static readonly byte[] falseArray = [0];

    private readonly Lock socketGate = new();
    private readonly byte[] outgoingDatagram = new byte[MTU];
    private Socket? socket;
    private int localPort;
    private AsyncObjectListener? listener;
    private SocketAddress? cachedSocketAddress;
    private IPEndPoint? cachedEndPoint;
    private int errorsInARow;
    private volatile bool isListenerClosed;
    private long sendingPausedUntil;

    /// <summary>Creates a UDP socket and binds it.</summary>
    /// <param name="port">The local port; below 1 for any free one.</param>
    public static Socket CreateUDPSocket(IPAddress localAddress, int port)
    {
        var socket = new Socket(localAddress.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            TrySetOption(() => socket.IOControl(SIO_UDP_CONNRESET, falseArray, null));
            TrySetOption(() => socket.DontFragment = true);
            socket.ReceiveBufferSize = RECEIVE_BUFFER_SIZE;
            if (port > 0)
                socket.Bind(new IPEndPoint(localAddress, port));
            else
                BindToRandomPort(socket, localAddress);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>Starts to listen. Further calls have no effect.</summary>
    public void Start()
    {
        if (listener == null)
            Listen();
    }

    /// <summary>Notifies the peer that the connection ends. The datagram may get lost.</summary>
    public void SendForceClose()
    {
        try
        {
            if (Volatile.Read(ref remotePt) is { } peer)
                socket!.SendTo(connection.CloseDatagram, SocketFlags.None, peer);
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // The peer will detect the end by its time-out.
        }
    }

    /// <summary>Sets a socket option, if the system and the address family support it.</summary>
    private static void TrySetOption(Action setOption)
    {
        try
        {
            setOption();
        }
        catch (Exception error) when (error is SocketException or NotSupportedException)
        {
        }
    }

    private static void BindToRandomPort(Socket socket, IPAddress localAddress)
    {
        for (var i = 0; i < MAX_BIND_TRIES; i++)
        {
            try
            {
                socket.Bind(new IPEndPoint(localAddress, RandomUtils.RangeNonSync(PORT_LOW, PORT_HIGH)));
                return;
            }
            catch (SocketException)
            {
                // The port is probably in use.
            }
        }
        throw new IOException("Failed to find any available ports to bind to?");
    }

    private void OpenSocket(IPAddress localAddress, int port)
    {
        socket = CreateUDPSocket(localAddress, port);
        localPort = ((IPEndPoint)socket.LocalEndPoint!).Port;
    }

    private void Listen()
    {
        isListenerClosed = false;
        Volatile.Write(ref sendingPausedUntil, 0);
        listener = new AsyncObjectListener(socket!, OnReceivedData);
        listener.TryInitialize();
    }

    /// <summary>
    /// Called when the listener has closed for any reason. The next datagram is sent from a new socket, whose address the peer may not know, so a
    /// ping is requested.
    /// </summary>
    private void OnListenerClosed()
    {
        isListenerClosed = true;
        Volatile.Write(ref sendingPausedUntil, Now + PAUSE_AFTER_ERROR);
        lock (gate)
            connection.RequestPing();
    }

    private void CloseSocket()
    {
        lock (socketGate)
        {
            listener?.Close();
            socket?.Dispose();
        }
    }

    private bool NeedProcessing()
    {
        var now = Now;
        if (!Connected || now < Volatile.Read(ref sendingPausedUntil))
            return false;
        lock (gate)
            return connection.HasDatagram;
    }

    /// <summary>Sends one datagram. Called on the thread pool.</summary>
    private bool ProcessOne()
    {
        var now = Now;
        if (!Connected || now < sendingPausedUntil || Volatile.Read(ref remotePt) is not { } peer)
            return false;
        int length;
        lock (gate)
        {
            if (!connection.TryGetDatagram(now, out var datagram))
                return false;
            datagram.CopyTo(outgoingDatagram);
            length = datagram.Length;
        }
        return TrySend(outgoingDatagram.AsSpan(0, length), peer);
    }

    /// <summary>Sends a datagram. If that fails, the datagram counts as lost, and the connection stays open.</summary>
    private bool TrySend(ReadOnlySpan<byte> datagram, IPEndPoint peer)
    {
        try
        {
            if (isListenerClosed && errorsInARow == 0)
                LogService.LogWarning($"Socket disposed, rebinding {this}...");
            if (errorsInARow == ERRORS_TO_REBIND)
                LogService.LogWarning("ReliableUDPClient::ProcessOne: Too many exceptions in a row when attempting to send, rebinding");
            if (isListenerClosed || errorsInARow >= ERRORS_TO_REBIND || socket!.AddressFamily != peer.AddressFamily)
                Rebind(peer.AddressFamily);
            if (cachedEndPoint != peer)
                (cachedEndPoint, cachedSocketAddress) = (peer, peer.Serialize());
            socket!.SendTo(datagram, SocketFlags.None, cachedSocketAddress!);
            errorsInARow = 0;
            return true;
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException or IOException)
        {
            if (errorsInARow == 0 && !Closed)
                LogService.LogWarning($"Exception at ReliableUDPClient[{this}]::Send: {error.Message}");
            errorsInARow++;
            Volatile.Write(ref sendingPausedUntil, Now + PAUSE_AFTER_ERROR);
            return false;
        }
    }

    /// <summary>
    /// Binds the new socket to the old one's port, because a peer that doesn't follow address changes ignores datagrams from another port. The system
    /// may release the port only a moment after the old socket was closed, so this can take several tries.
    /// </summary>
    private bool TryBindToOldPort(IPAddress any)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                OpenSocket(any, localPort);
                return true;
            }
            catch (SocketException) when (tries < REBIND_TRIES)
            {
                Thread.Sleep(REBIND_PAUSE);
            }
            catch (SocketException error)
            {
                LogService.LogWarning("Exception when rebinding socket: " + error.Message);
                return false;
            }
        }
    }

    /// <summary>Replaces the socket, which has failed or doesn't have the peer's address family. The new one has the same port if possible.</summary>
    private void Rebind(AddressFamily family)
    {
        lock (socketGate)
        {
            if (Closed)
                return;
            listener?.Close();
            socket?.Dispose();
            var any = family == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any;
            if (!TryBindToOldPort(any))
                OpenSocket(any, 0);
            if (listener != null)
                Listen();
        }
    }
}
