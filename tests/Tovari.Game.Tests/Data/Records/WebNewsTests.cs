/*
 * Tests the check for unread news and the timeout of downloads against a local HTTP server that
 * answers only when a test tells it to. CheckUnread drives the game's coroutine by hand: it starts
 * the request, answers it through AcceptRequest, waits for the download and takes the last yielded
 * value as the result. The timeout tests advance game time with World.Step, while real network
 * traffic is awaited by polling.
 */
using System.Collections;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tovari;

/// <summary>
/// Uses its own HTTP server, so that tests can determine the responses. Not in parallel: other tests open the news page and so mark the news as read.
/// </summary>
[Collection("Shared state")]
public sealed class WebNewsTests : IDisposable
{
    private readonly World world = new();
    private readonly HttpListener server = new();
    private readonly string url = $"http://127.0.0.1:{FindFreePort()}/";

    public WebNewsTests()
    {
        // Removes the stored file before each test, so that no earlier run influences the result.
        FileUtils.DeleteFiles(["newstitlelist.dat"]);
        server.Prefixes.Add(url);
        server.Start();
    }

    public void Dispose()
    {
        server.Close();
        world.Dispose();
    }

    [Fact]
    public void News_stay_unread_until_the_page_was_opened()
    {
        // Nothing is known to be unread yet, so there is nothing to mark.
        Assert.False(WebViewNews.MarkRead());
        Assert.False(CheckUnread("""{"version":0}"""));
        Assert.True(CheckUnread("""{"version":3}"""));
        // A failed, damaged or empty answer leaves the news unread, as version 3 made them.
        Assert.True(CheckUnread("no answer", 500));
        Assert.True(CheckUnread("{damaged"));
        Assert.True(CheckUnread(""));
        Assert.True(WebViewNews.MarkRead());
        Assert.False(WebViewNews.MarkRead());
        Assert.False(CheckUnread("""{"version":3}"""));
        // A version below the one already read doesn't count as news either.
        Assert.False(CheckUnread("""{"version":2}"""));
    }

    [Fact]
    public void Download_times_out_when_no_download_progresses_for_thirty_seconds()
    {
        // The server accepts the connection but no test code answers, so the download can't
        // progress.
        using var request = new WWWWrapper(new WebRequest(url), WWWWrapper.TextTimeoutProgress);
        using var withoutTimeout = new WWWWrapper(new WebRequest(url), 0);
        request.Send();

        world.Step(29);
        Assert.False(request.isDone);
        world.Step(1);
        Assert.True(request.isDone);
        Assert.Equal("time out", request.error);
        Assert.False(withoutTimeout.isDone);
    }

    [Fact]
    public void Waiting_download_does_not_time_out_while_another_one_progresses()
    {
        // This one is never sent, but its timeout runs nevertheless.
        using var waiting = new WWWWrapper(new WebRequest(url), WWWWrapper.TextTimeoutProgress);
        using var progressing = new WWWWrapper(new WebRequest(url), WWWWrapper.TextTimeoutProgress);
        progressing.Send();
        using var response = AcceptRequest();
        // Chunks let part of the body go out without a length being declared first.
        response.SendChunked = true;
        for (var i = 0; i < 2; i++)
        {
            var before = progressing.progress;
            response.OutputStream.Write(new byte[1000]);
            response.OutputStream.Flush();
            Polling.WaitUntil(() => progressing.progress > before, "The download makes no progress");
            // The step that notices progress restarts the count. In the second round the first 20
            // seconds therefore don't add up to 40 with the earlier ones; the next 20 and the
            // final 10 make the 30 that end the wait.
            world.Step(i == 0 ? 0 : 20);
            Assert.False(waiting.isDone);
            world.Step(20);
            Assert.False(waiting.isDone);
        }
        world.Step(10);
        Assert.True(waiting.isDone);
    }

    private bool CheckUnread(string responseText, int status = 200)
    {
        var routine = WebViewNews.CheckUnread(url);
        // The first step has to send the request and yield its WWWWrapper, which is polled below.
        Assert.True(routine.MoveNext());
        var response = AcceptRequest();
        response.StatusCode = status;
        response.Close(Encoding.UTF8.GetBytes(responseText), willBlock: true);
        Polling.WaitUntil(() => ((WWWWrapper)routine.Current).isDone, "The response didn't arrive");
        return RunToEnd(routine);
    }

    /// <summary>
    /// Waits for the next request and returns its response still open. The caller must close or
    /// dispose it.
    /// </summary>
    private HttpListenerResponse AcceptRequest()
    {
        var request = server.GetContextAsync();
        Polling.WaitUntil(() => request.IsCompleted, "The page wasn't requested");
        return request.Result.Response;
    }

    /// <summary>Runs a coroutine to its end. Returns the last value that it yielded, which is its result.</summary>
    private static bool RunToEnd(IEnumerator routine)
    {
        while (routine.MoveNext())
        {
        }
        // An iterator keeps its last yielded value in Current after MoveNext has returned false.
        return (bool)routine.Current;
    }

    /// <summary>
    /// Port 0 makes the system choose a free port. The listener is disposed on return, so that the
    /// HTTP server can bind to that port.
    /// </summary>
    private static int FindFreePort()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }
}
