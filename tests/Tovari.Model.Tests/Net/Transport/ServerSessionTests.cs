using System.Net;
using System.Net.Sockets;

namespace Tovari;

public class ServerSessionTests
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    [Fact]
    public void What_was_asked_before_a_line_that_never_stands_ends_with_an_error()
    {
        var session = new ServerSession(static () => { });
        var answer = session.Execute(new GetServerDateTimeCommand());
        session.Connect([], 1);

        Assert.True(session.IsDisconnection);
        Assert.NotNull(answer.Exception);
        Assert.NotNull(session.Execute(new GetServerDateTimeCommand()).Exception);
    }

    [Fact]
    public void Requests_also_travel_over_tcp_until_the_server_leaves()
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
            stream.Write(null);
            stream.Write(SerializeUtils.DateTimeToString(DateTime.UtcNow));
            Assert.True(SpinWait.SpinUntil(() => answer.IsDone, Patience));
            Assert.Null(answer.Exception);
        }
        Assert.True(SpinWait.SpinUntil(() => session.IsDisconnection, Patience));
    }
}
