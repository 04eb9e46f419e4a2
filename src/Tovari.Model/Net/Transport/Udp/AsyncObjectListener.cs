using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>
/// Passes the datagrams of a socket to a callback, one at a time and in the order of their arrival. Further datagrams wait in the socket's buffer.
/// The listener never closes the socket.
/// </summary>
/// <param name="onRead">
/// Receives the buffer, the length and the sender of each datagram, and returns true to stop. The buffer is reused afterwards. When the
/// listener has closed, the callback is called once with null, 0 and null.
/// </param>
public sealed class AsyncObjectListener(Socket socket, AsyncObjectListener.ReadFunction onRead)
{
    private const int BUFFER_SIZE = 8192;

    /// <summary>The listener closes after so many reads in a row that return no data.</summary>
    private const int MAX_EMPTY_READS = 3;

    private int isClosed;

    public delegate bool ReadFunction(byte[]? data, int len, IPEndPoint? endPt);

    public bool IsClosed => Volatile.Read(ref isClosed) != 0;

    /// <summary>Starts to listen on a background thread.</summary>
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
            var sender = new SenderCache(socket.AddressFamily);
            for (var emptyReads = 0; emptyReads < MAX_EMPTY_READS;)
            {
                var length = await socket.ReceiveFromAsync(buffer, SocketFlags.None, address).ConfigureAwait(false);
                if (IsClosed || length > 0 && onRead(buffer, length, sender.Get(address)))
                    break;
                emptyReads = length > 0 ? 0 : emptyReads + 1;
            }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // The socket was closed or has failed. Calling Close below notifies the callback.
        }
        catch (Exception error)
        {
            LogService.LogError(error.ToString());
        }
        Close();
    }

    /// <summary>Keeps the address of the last sender, to create no new object if the next datagram has the same sender.</summary>
    private struct SenderCache(AddressFamily family)
    {
        // Only used to convert socket addresses, because IPEndPoint.Create isn't static.
        private readonly IPEndPoint anyEndPoint = new(family == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any, 0);
        private SocketAddress? address;
        private IPEndPoint? endPoint;

        public IPEndPoint Get(SocketAddress from)
        {
            if (endPoint != null && from.Equals(address))
                return endPoint;
            address = new SocketAddress(from.Family, from.Size);
            from.Buffer[..from.Size].CopyTo(address.Buffer);
            return endPoint = (IPEndPoint)anyEndPoint.Create(from);
        }
    }
}
