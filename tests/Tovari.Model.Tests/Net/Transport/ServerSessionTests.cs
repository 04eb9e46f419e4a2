namespace Tovari;

public class ServerSessionTests
{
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
}
