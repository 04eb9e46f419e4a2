/*
 * Tests ServerSession and ServerNotificationReceiver over real TCP connections on the loopback
 * address, with the test itself playing the server through an ObjectStream. A request made before
 * Connect waits until there is a connection, and then gets either an answer or an exception. Both
 * classes work in the background, so the tests poll for a state instead of expecting it at once.
 * Servers listen on port 0, which lets the system choose a free port, so the actual port has to be
 * read from the endpoint.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tovari;

public class ServerSessionTests
{
    [Fact]
    public void Pending_requests_fail_when_no_connection_can_be_established()
    {
        var session = new ServerSession(static () => { });
        var answer = session.Execute(new GetServerDateTimeCommand());
        // Without any address, Connect fails before it returns, so no polling is needed. The
        // waiting request gets an exception, and so does one made afterwards.
        session.Connect([], 1);

        Assert.True(session.IsDisconnection);
        Assert.NotNull(answer.Exception);
        Assert.NotNull(session.Execute(new GetServerDateTimeCommand()).Exception);
    }

    [Fact]
    public void A_closed_server_port_ends_the_session()
    {
        var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        // The endpoint must be read before Stop, because it contains the chosen port only while
        // the listener is active. After that, nothing accepts connections on this port.
        var address = (IPEndPoint)listener.LocalEndpoint;
        listener.Stop();
        var session = new ServerSession(static () => { });
        var receiver = new ServerNotificationReceiver(address, new UserCertification(), udp: false);
        var answer = session.Execute(new PingCommand());
        session.Connect([address.Address], address.Port, udp: false);

        Polling.WaitUntil(() => session.IsDisconnection && receiver.IsDisconnection, "The session didn't end");
        Assert.NotNull(answer.Exception);
    }

    [Fact]
    public void Requests_are_sent_over_TCP_until_the_server_disconnects()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var session = new ServerSession(static () => { });
        var answer = session.Execute(new PingCommand());
        session.Connect([IPAddress.Loopback], ((IPEndPoint)server.LocalEndpoint).Port, udp: false);

        using (var client = server.AcceptTcpClient())
        {
            var stream = new ObjectStream(client.GetStream(), false);
            Assert.IsType<PingCommand>(stream.Read());
            // A response consists of two objects: the result, here null, and then the server's
            // time as a string.
            stream.Write(null);
            stream.Write(SerializeUtils.DateTimeToString(DateTime.UtcNow));
            Polling.WaitUntil(() => answer.IsDone, "The request got no answer");
            Assert.Null(answer.Exception);
        }
        // Leaving the block above has closed the server's side of the connection, which the
        // session must notice by itself.
        Polling.WaitUntil(() => session.IsDisconnection, "The session didn't end");
    }

    [Fact]
    public void Notifications_are_received_over_TCP_after_sending_the_credentials()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        // The receiver connects as soon as it is created and sends the credentials as its first
        // object, without a separate call.
        var receiver = new ServerNotificationReceiver((IPEndPoint)server.LocalEndpoint, new UserCertification { UserId = 7, Hash = "secret" }, udp: false);
        using (var client = server.AcceptTcpClient())
        {
            var stream = new ObjectStream(client.GetStream(), false);
            Assert.Equal((7, "secret"), stream.Read() is UserCertification credential ? (credential.UserId, credential.Hash) : default);
            // A notification that can't be read must not affect the others.
            WriteJson(stream, """{"$type":"Tovari.LaterNotify"}""");
            stream.Write(new MaintenanceNotify { Minutes = 5 });
            stream.Write(new MaintenanceNotify { Minutes = 3 });
            // The notifications must arrive in the order in which they were sent, with the
            // unreadable one left out.
            foreach (var minutes in (int[])[5, 3])
            {
                object? notification = null;
                // GetNotification returns null while nothing has arrived. Otherwise, it removes
                // the notification, so the result of the successful call has to be kept.
                Polling.WaitUntil(() => (notification = receiver.GetNotification()) != null, "The notification didn't arrive");
                Assert.Equal(minutes, ((MaintenanceNotify)notification!).Minutes);
            }
            Assert.False(receiver.IsDisconnection);
        }
        Polling.WaitUntil(() => receiver.IsDisconnection, "The connection for notifications didn't close");
    }

    /// <summary>
    /// Each text is a list of JSON values separated by spaces, so no value may contain a space. In
    /// the rows starting with 7, the request keeps its valid result and only what follows is
    /// invalid. In the others, the first value gives no result, so the request ends with an
    /// exception.
    /// </summary>
    [Theory]
    [InlineData("7 7 7 7", false)]
    [InlineData("7 \"now\"", false)]
    [InlineData("7 9223372036854775807", false)]
    [InlineData("{\"$type\":\"System.Diagnostics.Process\"}", true)]
    [InlineData("{\"$x\":\"Ex\"} null", true)]
    [InlineData("[[[[", true)]
    public void Invalid_server_responses_only_end_the_session(string objects, bool isError)
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var session = new ServerSession(static () => { });
        var answer = session.Execute(new PingCommand());
        session.Connect([IPAddress.Loopback], ((IPEndPoint)server.LocalEndpoint).Port, udp: false);

        // The connection stays open until the end of the test, so the session can end only because
        // of the invalid data, not because the server has disconnected.
        using var client = server.AcceptTcpClient();
        var stream = new ObjectStream(client.GetStream(), false);
        stream.Read();
        foreach (var text in objects.Split(' '))
            WriteJson(stream, text);
        Polling.WaitUntil(() => session.IsDisconnection, "The session didn't end");
        Assert.Equal((true, isError), (answer.IsDone, answer.Exception != null));
    }

    /// <summary>
    /// Writes the JSON text directly, which allows values that the serializer would not produce.
    /// The single length byte counts characters, so this works only for short ASCII texts.
    /// </summary>
    private static void WriteJson(ObjectStream stream, string json) => stream.WriteArray([(byte)json.Length, .. Encoding.UTF8.GetBytes(json)]);
}
