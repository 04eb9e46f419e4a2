/*
 * Connects ReliableUDPClient instances over loopback sockets and checks what the receiving end
 * gets. The server's callback puts its messages into receivedMessages, from which the tests take
 * them with a time limit. Datagrams are received without any call by the test, but sending a lost
 * one again takes an Update. Tests that lose datagrams or replace a socket therefore run a timer
 * that updates both ends every 16 milliseconds.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Tovari;

/// <summary>Uses real sockets on the loopback interface.</summary>
public sealed class ReliableUDPClientTests : IDisposable
{
    /// <summary>
    /// Read before either end exists, as fields are initialized in textual order, so no activity of
    /// a connection can be earlier than this.
    /// </summary>
    private readonly DateTime start = Now;
    /// <summary>Messages that the server has received, followed by null when its connection has closed.</summary>
    private readonly BlockingCollection<byte[]?> receivedMessages = [];
    private readonly ReliableUDPClient client = new(null, false);
    private readonly ReliableUDPClient server;

    public ReliableUDPClientTests()
    {
        // Created here because a field initializer can't refer to receivedMessages. ToArray stores
        // a copy, so the queue doesn't depend on the message's buffer after the callback returns.
        server = new ReliableUDPClient(message => receivedMessages.Add(message.buff == null ? null : message.AsSpan().ToArray()), true);
        server.Initialize("key", true, IPAddress.Loopback, 0);
        client.Initialize("key", false, IPAddress.Loopback, 0);
        client.Start();
    }

    public void Dispose()
    {
        client.Close();
        server.Close();
    }

    [Fact]
    public void Long_writes_arrive_as_one_stream_of_bytes()
    {
        var bytes = new byte[2_000_000];
        new Random(1).NextBytes(bytes);
        // Nothing can leave before Connect, so Write has to accept all 2,000,000 bytes without
        // waiting for a peer. If it blocked, the test would never reach the next line.
        client.GetStream().Write(bytes, 0, bytes.Length);
        client.Connect(Address(server));

        var arrived = new MemoryStream();
        while (arrived.Length < bytes.Length)
            arrived.Write(TakeMessage());
        Assert.True(arrived.ToArray().AsSpan().SequenceEqual(bytes));
    }

    /// <summary>The sender must wait, because its data could otherwise fill the receiver's memory.</summary>
    [Fact]
    public void A_sender_waits_for_a_slow_reader()
    {
        var reader = new ReliableUDPClient(null, true);
        reader.Initialize("key", true, IPAddress.Loopback, 0);
        using var stream = reader.GetStream();
        using var frames = new System.Threading.Timer(_ => Array.ForEach([client, reader], static end => end.Update(Now)), null, 16, 16);
        var bytes = new byte[8_000_000];
        new Random(1).NextBytes(bytes);
        client.Connect(Address(reader));
        client.GetStream().Write(bytes, 0, bytes.Length);

        // Nobody reads during this second (50 times 20 milliseconds), so the send window must stay
        // full and refuse each extra message. An accepted one would also put a foreign byte into
        // the compared stream.
        for (var i = 0; i < 50; i++)
        {
            Thread.Sleep(20);
            Assert.False(client.Enqueue([1], 0, 1, overflow: false));
        }
        var arrived = new byte[bytes.Length];
        stream.ReadExactly(arrived);
        Assert.True(arrived.AsSpan().SequenceEqual(bytes));
    }

    [Fact]
    public void Data_arrives_intact_through_an_unreliable_relay()
    {
        using var relay = new LossyProxy(Address(server));
        using var frames = new System.Threading.Timer(_ => Update(), null, 16, 16);
        var bytes = new byte[300_000];
        new Random(1).NextBytes(bytes);
        client.Connect(relay.Address);
        client.GetStream().Write(bytes, 0, bytes.Length);

        var arrived = new MemoryStream();
        while (arrived.Length < bytes.Length)
            arrived.Write(TakeMessage());
        Assert.True(arrived.ToArray().AsSpan().SequenceEqual(bytes));
        Assert.True(relay.LostDatagramCount > 5);
    }

    [Fact]
    public void A_server_answers_to_the_address_that_its_client_sends_from()
    {
        client.Connect(Address(server));
        client.Enqueue([1, 2], 0, 2, false);
        // The server never calls Connect here, so it learns only from this message where to
        // answer. It must have arrived before the server sends.
        Assert.Equal([1, 2], TakeMessage());

        using var answered = new ManualResetEventSlim();
        client.SetReceivedCallback(message =>
        {
            if (message.len == 3)
                answered.Set();
        });
        server.Enqueue([1, 2, 3], 0, 3, false);
        Polling.WaitUntil(() => answered.IsSet, "The server's answer didn't arrive");
    }

    [Fact]
    public void A_client_ignores_datagrams_that_are_not_from_its_server()
    {
        using var answered = new ManualResetEventSlim();
        client.SetReceivedCallback(_ => answered.Set());
        client.Connect(IPAddress.Loopback, 9);

        server.Connect(Address(client));
        server.Enqueue([1], 0, 1, false);

        Assert.False(answered.Wait(300));
        // The datagrams from the server's port mustn't replace the remote address either. Its text
        // ends in a colon and the port.
        Assert.Equal(9, int.Parse(client.SafeRemoteEndPoint.Split(':')[1]));
    }

    [Fact]
    public void An_exception_in_the_callback_does_not_stop_later_messages()
    {
        // The first call installs a working callback before it throws. Message 1 is thus used up
        // by the failing call, and message 2 is the first to be recorded.
        server.SetReceivedCallback(_ =>
        {
            server.SetReceivedCallback(message => receivedMessages.Add(message.AsSpan().ToArray()));
            throw new InvalidOperationException();
        });
        client.Connect(Address(server));
        client.Enqueue([1], 0, 1, false);
        client.Enqueue([2], 0, 1, false);

        Assert.Equal([2], TakeMessage());
    }

    [Fact]
    public void A_connection_closes_once_after_forty_seconds_without_data()
    {
        server.Connect(IPAddress.Loopback, 9);
        // This is at most 39 seconds after the server's creation, however slowly the test runs.
        // The later check adds 41 seconds to the current time instead, which is surely beyond the
        // limit of 40.
        server.Update(start.AddSeconds(39));
        Assert.True(server.Connected);

        server.Update(Now.AddSeconds(41));
        Assert.True(server.Closed);

        // Closing again mustn't report the end twice: the queue holds one null and nothing else.
        server.Close();
        Assert.Null(receivedMessages.Take());
        Assert.Empty(receivedMessages);
        Assert.False(server.Enqueue([1], 0, 1, true));
        Assert.Throws<EndOfStreamException>(() => server.GetStream().Write([1]));
    }

    [Fact]
    public void Unregistering_the_callback_closes_the_connection_of_the_peer()
    {
        client.Connect(Address(server));
        client.Enqueue([1], 0, 1, false);
        TakeMessage();

        client.UnregisterCallback();

        Assert.Null(TakeMessageOrNull());
        Assert.True(server.Closed);
    }

    [Fact]
    public void Messages_beyond_the_send_window_are_refused_or_queued_in_order()
    {
        // Fills the window with the 255 values from 0 to 254. The byte counter could never reach a
        // limit of 256, so such a loop wouldn't end.
        for (byte i = 0; i < 255; i++)
            Assert.True(client.Enqueue([i], 0, 1, false));
        Assert.False(client.Enqueue([0], 0, 1, false));
        // The window is full, so this message is accepted only because overflow is allowed, and it
        // must arrive after the 255 others. The empty message is accepted even without that
        // permission.
        Assert.True(client.Enqueue([255], 0, 1, true));
        Assert.True(client.Enqueue([], 0, 0, false));
        var error = Assert.Throws<ArgumentException>(() => client.Enqueue(new byte[313396], 0, 313396, true));
        Assert.Contains("313396 bytes, max sendable 313395", error.Message);

        client.Connect(Address(server));

        Assert.Equal(Enumerable.Range(0, 256), Enumerable.Range(0, 256).Select(_ => (int)TakeMessage().Single()));
    }

    [Fact]
    public void A_closed_socket_is_replaced_on_the_same_port()
    {
        client.Connect(Address(server));
        var port = Address(client).Port;
        client.Client.Dispose();

        client.Enqueue([1], 0, 1, false);
        using var frames = new System.Threading.Timer(_ => Update(), null, 16, 16);

        Assert.Equal([1], TakeMessage());
        Assert.Equal(port, Address(client).Port);
    }

    [Fact]
    public void Empty_datagrams_from_strangers_do_not_stop_reception()
    {
        client.Connect(Address(server));
        client.Enqueue([1], 0, 1, false);
        TakeMessage();
        // Sends all pending datagrams, so that the server has nothing left to send. It must still replace its socket after the empty datagrams.
        Update();
        Thread.Sleep(50);
        using var stranger = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        for (var i = 0; i < 3; i++)
            stranger.SendTo([], Address(server));
        Thread.Sleep(50);

        client.Enqueue([2], 0, 1, false);
        // The message gets lost with the old socket. The client sends it again after about a second, during an update.
        using var frames = new System.Threading.Timer(_ => Update(), null, 16, 16);
        Assert.Equal([2], TakeMessage());
    }

    /// <summary>
    /// Uses the replaceable clock of ReliableUDPClient, because the times passed to Update must be
    /// comparable with those that it reads itself.
    /// </summary>
    private static DateTime Now => ReliableUDPClient.Time.GetUtcNow().UtcDateTime;

    private void Update()
    {
        client.Update(Now);
        server.Update(Now);
    }

    private static IPEndPoint Address(ReliableUDPClient end) => (IPEndPoint)end.Client.LocalEndPoint!;

    private byte[] TakeMessage() => TakeMessageOrNull() ?? throw new InvalidOperationException("The server has closed the connection");

    private byte[]? TakeMessageOrNull() => Polling.TakeItem(receivedMessages, "The server received nothing from the client in time");

    /// <summary>A proxy between client and server that loses a tenth of the datagrams and changes the order of the others.</summary>
    private sealed class LossyProxy : IDisposable
    {
        /// <summary>
        /// The client takes this socket for its server, and the server takes toServer for its
        /// client. What arrives at one socket leaves through the other, so answers find their way
        /// back.
        /// </summary>
        private readonly Socket toClient = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        private readonly Socket toServer = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        private readonly Random random = new(1);
        private IPEndPoint? client;

        public LossyProxy(IPEndPoint server)
        {
            new AsyncObjectListener(toClient, (data, length, from) =>
            {
                // The client's address is learned from its datagrams. The server can't answer
                // before it has received one, so the address is known by the time an answer has to
                // be forwarded.
                client = from ?? client;
                return Forward(data, length, toServer, server);
            }).TryInitialize();
            new AsyncObjectListener(toServer, (data, length, _) => Forward(data, length, toClient, client!)).TryInitialize();
        }

        public IPEndPoint Address => (IPEndPoint)toClient.LocalEndPoint!;

        public int LostDatagramCount { get; private set; }

        public void Dispose()
        {
            toClient.Dispose();
            toServer.Dispose();
        }

        /// <summary>Callback of the listeners. Returns false to continue. The data is null when the listener has closed.</summary>
        private bool Forward(byte[]? data, int length, Socket socket, IPEndPoint target)
        {
            // Both listeners use the random generator and the counter, and Random doesn't support
            // concurrent calls.
            lock (random)
            {
                // Next(10) yields 0 to 9, and only 0 loses the datagram. The range operator copies
                // the array, so a waiting datagram keeps its content even if the listener reuses
                // its buffer. Delays from 0 to 19 milliseconds let later datagrams overtake
                // earlier ones.
                if (data != null && random.Next(10) > 0)
                    _ = SendLaterAsync(data[..length], random.Next(20), socket, target);
                else
                    LostDatagramCount++;
            }
            return data == null;
        }

        private static async Task SendLaterAsync(byte[] datagram, int delay, Socket socket, IPEndPoint target)
        {
            await Task.Delay(delay);
            try
            {
                socket.SendTo(datagram, target);
            }
            catch (ObjectDisposedException)
            {
                // The test has ended and closed the socket.
            }
        }
    }
}
