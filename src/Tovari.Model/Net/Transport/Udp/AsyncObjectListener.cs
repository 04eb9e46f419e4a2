using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>
/// Hands the datagrams of a socket to a function, one at a time and in the order in which they came. What comes meanwhile waits in
/// the socket's own buffer. The listener never closes the socket.
/// </summary>
/// <param name="onRead">
/// Gets the datagram's buffer, its length and its sender, and returns true to stop. The buffer is used again afterwards. Null for all
/// three tells once that the listener has closed.
/// </param>
public sealed class AsyncObjectListener(Socket socket, AsyncObjectListener.ReadFunction onRead)
{
    private const int BUFFER_SIZE = 8192;
    private const int MAX_EMPTY = 3;

    private int isClosed;

    public delegate bool ReadFunction(byte[]? data, int len, IPEndPoint? endPt);

    public bool IsClosed => Volatile.Read(ref isClosed) != 0;

    /// <summary>Begins to listen.</summary>
    public void TryInitialize() => ThreadPool.UnsafeQueueUserWorkItem(static listener => _ = listener.ListenAsync(), this, false);

    public void Close()
    {
        if (Interlocked.CompareExchange(ref isClosed, 1, 0) == 0)
            onRead(null, 0, null);
    }

    private async Task ListenAsync()
    {
        try
        {
            var buffer = new byte[BUFFER_SIZE];
            var address = new SocketAddress(socket.AddressFamily);
            var sender = new Sender(socket.AddressFamily);
            for (var empty = 0; empty < MAX_EMPTY;)
            {
                var length = await socket.ReceiveFromAsync(buffer, SocketFlags.None, address).ConfigureAwait(false);
                if (IsClosed || length > 0 && onRead(buffer, length, sender.Get(address)))
                    break;
                empty = length > 0 ? 0 : empty + 1;
            }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // The socket is closed, which the owner learns below.
        }
        catch (Exception error)
        {
            LogService.LogError(error.ToString());
        }
        Close();
    }

    /// <summary>Most datagrams come from where the last one came from.</summary>
    private struct Sender(AddressFamily family)
    {
        private readonly IPEndPoint any = new(family == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any, 0);
        private SocketAddress? address;
        private IPEndPoint? endPoint;

        public IPEndPoint Get(SocketAddress from)
        {
            if (endPoint != null && from.Equals(address))
                return endPoint;
            address = new SocketAddress(from.Family, from.Size);
            from.Buffer[..from.Size].CopyTo(address.Buffer);
            return endPoint = (IPEndPoint)any.Create(from);
        }
    }
}
