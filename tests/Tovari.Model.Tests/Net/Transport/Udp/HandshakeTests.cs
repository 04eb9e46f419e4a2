/*
 * Checks the UDP login from both sides over real loopback sockets. The constructor starts a
 * listener that knows a single user. Some tests log in through NetworkUtils, so that Accept
 * creates the server end and queues it in acceptedConnections, where the test takes it. Others
 * replace one side with a bare socket, to send altered logins or replies byte by byte. Results of
 * asynchronous attempts go to connectionResults. Both queues are read through Take, which waits
 * with a timeout, because the callbacks finish independently of the test.
 */
using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Tovari;

public sealed class HandshakeTests : IDisposable
{
    private const long USER_ID = 77;
    private const string HASH = "secret";

    private static readonly UserCertification User = new() { UserId = USER_ID, Hash = HASH };

    /// <summary>
    /// Accept fills this queue. A test that takes its one expected connection can then assert that
    /// the queue is empty, which proves that no second connection was created.
    /// </summary>
    private readonly BlockingCollection<ReliableUDPClient> acceptedConnections = [];
    /// <summary>
    /// An entry of null stands for a failed attempt, so a failure can be awaited just like a
    /// success.
    /// </summary>
    private readonly BlockingCollection<ReliableUDPClient?> connectionResults = [];
    private readonly UDPListener listener;
    /// <summary>
    /// Must be set before connecting, because Accept reads it while the login is being handled.
    /// </summary>
    private bool refusesConnections;

    public HandshakeTests()
    {
        // The second callback supplies the pass that a login of this user is checked against. It
        // returns an empty array for other user ids.
        listener = new UDPListener(Accept, static userId => userId == USER_ID ? UDPListener.GetNewConnectionPass(userId, HASH) : []);
        // Port 0 lets the system choose a free port, so the tests read listener.Port instead of
        // relying on a fixed number.
        listener.Initialize(IPAddress.Loopback, 0);
    }

    public void Dispose()
    {
        listener.Dispose();
        foreach (var client in acceptedConnections.Concat(connectionResults))
            client?.Close();
    }

    [Fact]
    public void Large_and_small_objects_can_be_exchanged_after_a_login()
    {
        using var stream = Connect()!.GetStream();
        var (client, server) = (stream, Take(acceptedConnections).GetStream());
        // The products modulo 10,007 run through all remainders before they repeat, which gives
        // about 147,000 characters with no short period. The text therefore needs many packets,
        // while "answer" is a tiny object in the other direction.
        var text = string.Concat(Enumerable.Range(0, 30_000).Select(i => $"{i * 7919 % 10_007} "));

        Assert.Equal(text, SendAndReceive(client, server, text));
        Assert.Equal("answer", SendAndReceive(server, client, "answer"));
    }

    [Fact]
    public void A_refused_login_ends_without_a_connection()
    {
        refusesConnections = true;
        Assert.Null(Connect());
    }

    [Fact]
    public void A_repeated_login_gets_the_same_port()
    {
        using var socket = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        var login = UDPListener.GetLoginBytes(USER_ID, HASH, 0x01020304);
        // A set drops equal values, so four identical replies leave one element, and any differing
        // port, parity or tag would add another.
        var replies = new HashSet<uint>();
        for (var i = 0; i < 2; i++)
        {
            // Both rounds send the same bytes from the same socket. Two replies are read per
            // login, so none of the first round is left over to be mistaken for one of the second.
            socket.SendTo(login, new IPEndPoint(IPAddress.Loopback, listener.Port));
            replies.Add(ReceiveReply(socket));
            replies.Add(ReceiveReply(socket));
        }

        var port = (uint)((IPEndPoint)Take(acceptedConnections).Client.LocalEndPoint!).Port;
        // A reply read as a little-endian number holds the port in its low 16 bits, then the
        // parity of the sequence number and the tag. For 0x01020304 the parity is 1 ^ 2 ^ 3 ^ 4 =
        // 4.
        Assert.Equal([port | (1 ^ 2 ^ 3 ^ 4) << 16 | (uint)UDPListener.REPLY_TAG << 24], replies);
        Assert.Empty(acceptedConnections);
    }

    /// <summary>
    /// The first three rows only change the length from the valid 32 bytes. The others keep it and
    /// flip the lowest bit of one byte, at the start, in the middle or at the end. An index of -1
    /// flips nothing.
    /// </summary>
    [Theory]
    [InlineData(15, -1)]
    [InlineData(31, -1)]
    [InlineData(33, -1)]
    [InlineData(32, 0)]
    [InlineData(32, 8)]
    [InlineData(32, 31)]
    public void An_invalid_login_gets_no_answer(int length, int wrongByte)
    {
        using var socket = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        var login = UDPListener.GetLoginBytes(USER_ID, HASH, 1);
        Array.Resize(ref login, length);
        if (wrongByte >= 0)
            login[wrongByte] ^= 1;
        socket.SendTo(login, new IPEndPoint(IPAddress.Loopback, listener.Port));

        socket.ReceiveTimeout = 200;
        // Silence shows up as a SocketException when the 200 ms run out. An answer would make the
        // call return or fail its length assertion, and either one fails the test.
        Assert.Throws<SocketException>(() => ReceiveReply(socket));
        Assert.Empty(acceptedConnections);
    }

    [Fact]
    public void A_login_of_an_unknown_user_gets_no_answer()
    {
        using var socket = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        socket.SendTo(UDPListener.GetLoginBytes(USER_ID + 1, "", 1).AsSpan(0, 16), new IPEndPoint(IPAddress.Loopback, listener.Port));

        socket.ReceiveTimeout = 200;
        Assert.Throws<SocketException>(() => ReceiveReply(socket));
        Assert.Empty(acceptedConnections);
    }

    [Fact]
    public void The_client_accepts_only_a_valid_reply_from_its_server()
    {
        using var server = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        using var stranger = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        NetworkUtils.ConnectToUDPAsync(connectionResults.Add, (IPEndPoint)server.LocalEndPoint!, User, null, 1);
        // The buffer is larger than a login, so that one with more than 32 bytes would be noticed.
        var login = new byte[64];
        EndPoint from = new IPEndPoint(IPAddress.Any, 0);
        Assert.Equal(32, server.ReceiveFrom(login, ref from));
        // The client chose the sequence number itself and sent it at offset 4 of its login. A
        // reply must carry the parity of that number.
        var parity = UDPListener.GetParity(BinaryPrimitives.ReadUInt32LittleEndian(login.AsSpan(4)));

        // Each datagram names another port, so the final address tells which one was accepted. The
        // first four are wrong in one respect each: the sender, the length, the parity and the
        // tag. Only the fifth is valid, and its bytes 5, 5 mean port 0x0505 = 1285.
        stranger.SendTo([1, 1, parity, UDPListener.REPLY_TAG], from);
        server.SendTo([2, 2, parity, UDPListener.REPLY_TAG, 0], from);
        server.SendTo([3, 3, (byte)(parity + 1), UDPListener.REPLY_TAG], from);
        server.SendTo([4, 4, parity, 0], from);
        server.SendTo([5, 5, parity, UDPListener.REPLY_TAG], from);

        Assert.Equal("127.0.0.1:" + 0x0505, Take(connectionResults)!.SafeRemoteEndPoint);
    }

    [Fact]
    public void Connecting_to_a_server_that_only_echoes_fails()
    {
        using var echo = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
        new AsyncObjectListener(echo, (data, length, from) =>
        {
            if (data != null)
                echo.SendTo(data.AsSpan(0, length), from!);
            return data == null;
        }).TryInitialize();
        // The client gets its own login of 32 bytes back, which is no valid reply of four bytes,
        // so the attempt has to end with null.
        NetworkUtils.ConnectToUDPAsync(connectionResults.Add, (IPEndPoint)echo.LocalEndPoint!, User, null, 1);

        Assert.Null(Take(connectionResults));
    }

    /// <summary>
    /// The first address of each usable version is chosen, in the order of the list. The last row
    /// shows the fallback: if neither version seems usable, the first address is still tried.
    /// </summary>
    [Theory]
    [InlineData(true, true, "::1 10.0.0.1")]
    [InlineData(false, true, "10.0.0.1")]
    [InlineData(true, false, "::1")]
    [InlineData(false, false, "::1")]
    public void The_client_tries_one_address_of_each_usable_IP_version(bool useIPv6, bool useIPv4, string expected)
    {
        IPAddress[] all = [IPAddress.Parse("::1"), IPAddress.Parse("::2"), IPAddress.Parse("10.0.0.1"), IPAddress.Parse("10.0.0.2")];

        Assert.Equal(expected, string.Join(' ', NetworkUtils.SelectAddresses(all, useIPv6, useIPv4).AsEnumerable()));
    }

    private static string? SendAndReceive(Stream from, Stream to, string text)
    {
        // Reading starts before the object is written, and the queue carries the result from the
        // callback to the test.
        var arrived = new BlockingCollection<object?>();
        new ObjectStream(to, false).ReadAsync(arrived.Add);
        new ObjectStream(from, false).Write(text);
        return Take(arrived)?.ToString();
    }

    private static uint ReceiveReply(Socket socket)
    {
        // The buffer has room for more than the four bytes of a reply, so a longer datagram fails
        // the assertion instead of being cut.
        var reply = new byte[8];
        Assert.Equal(4, socket.Receive(reply));
        return BinaryPrimitives.ReadUInt32LittleEndian(reply);
    }

    private static T Take<T>(BlockingCollection<T> from) => Polling.TakeItem(from, "Timed out while waiting for a connection or an object");

    /// <summary>Tries twice, because an attempt times out after ten seconds, which can happen on a busy machine.</summary>
    private ReliableUDPClient? Connect() => ConnectOnce() ?? ConnectOnce();

    private ReliableUDPClient? ConnectOnce() => NetworkUtils.ConnectToUDPBlocking(new IPEndPoint(IPAddress.Loopback, listener.Port), User, null);

    private ReliableUDPClient? Accept(long userId, uint connSeq)
    {
        // Returning null refuses the login. No client is created or queued in this case.
        if (refusesConnections || userId != USER_ID)
            return null;
        var client = new ReliableUDPClient(null, true);
        // The pass depends on the sequence number of the login, so it differs between connections
        // of the same user. Port 0 gives the connection a port of its own, which the reply
        // announces.
        client.Initialize(UDPListener.GetFinalPass(HASH, connSeq), true, IPAddress.Loopback, 0);
        acceptedConnections.Add(client);
        return client;
    }
}
