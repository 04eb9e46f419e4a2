/*
 * Tests the stream of a client without a network. RegisterToRead returns the callback that takes
 * in received messages, and the tests call it themselves, either with data through Receive or with
 * a null buffer to report the end of the connection.
 */
using System.Net;

namespace Tovari;

public sealed class UDPStreamTests : IDisposable
{
    private readonly ReliableUDPClient client = new(null, false);
    private readonly Stream stream;
    private readonly Action<PartialByteArray> receiveCallback;

    public UDPStreamTests()
    {
        client.Initialize("key", false, IPAddress.Loopback, 0);
        stream = client.GetStream();
        receiveCallback = ((ReliableUDPClient.UDPStream)stream).RegisterToRead();
    }

    public void Dispose() => client.Close();

    [Fact]
    public void Bytes_keep_their_order_when_the_buffer_wraps_and_grows()
    {
        var bytes = new byte[30_000];
        new Random(1).NextBytes(bytes);
        var read = new byte[bytes.Length];

        // 1000 bytes are left when 7000 and then 17,000 more arrive, so a single read must return
        // the remaining 25,000 in order.
        Receive(bytes[..6000]);
        Assert.Equal(5000, stream.Read(read, 0, 5000));
        Receive(bytes[6000..13_000]);
        Receive(bytes[13_000..]);
        Assert.Equal(25_000, stream.Read(read, 5000, 30_000 - 5000));

        Assert.Equal(bytes, read);
    }

    [Fact]
    public async Task A_blocking_read_returns_arrived_data_and_zero_at_the_end()
    {
        var buffer = new byte[100];
        var reading = Task.Run(() => stream.Read(buffer, 0, 100));
        // The read may start before or after this call. Either way, it returns the 30 bytes
        // without waiting for 100.
        Receive(new byte[30]);
        Assert.Equal(30, await reading);

        reading = Task.Run(() => stream.Read(buffer, 0, 100));
        receiveCallback(new PartialByteArray(null!, -1, -1));
        Assert.Equal(0, await reading);
        Assert.True(client.Closed);
    }

    [Fact]
    public void Asynchronous_reads_complete_once_and_in_order()
    {
        var lengths = new List<(int, object?)>();
        void OnRead(IAsyncResult result) => lengths.Add((stream.EndRead(result), result.AsyncState));
        stream.BeginRead(new byte[4], 0, 4, OnRead, "first");
        stream.BeginRead(new byte[4], 0, 4, OnRead, "second");

        // These six bytes complete both reads, with 4 and the remaining 2. The second message
        // finds no pending read and mustn't call either callback again.
        Receive(new byte[6]);
        Receive(new byte[6]);

        Assert.Equal([(4, "first"), (2, "second")], lengths);
    }

    [Fact]
    public async Task A_pending_ReadAsync_returns_zero_when_the_connection_closes()
    {
        var reading = stream.ReadAsync(new byte[4], 0, 4);
        client.Close();
        receiveCallback(new PartialByteArray(null!, -1, -1));

        Assert.Equal(0, await reading);
    }

    [Fact]
    public void Writing_to_a_closed_connection_fails()
    {
        client.Close();
        IAsyncResult? written = null;
        // The callback must run before BeginWrite returns, or written would still be null. The
        // failure is kept until EndWrite.
        stream.BeginWrite([1], 0, 1, result => written = result, null);

        Assert.Throws<EndOfStreamException>(() => stream.EndWrite(written!));
    }

    private void Receive(byte[] message) => receiveCallback(new PartialByteArray(message, 0, message.Length));
}
