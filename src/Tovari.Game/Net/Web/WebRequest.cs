namespace Tovari;

/// <summary>
/// One download. It goes on by itself after <see cref="Send"/>; whoever waits looks at <see cref="IsDone"/> once a frame.
/// </summary>
public class WebRequest(string url) : IDisposable
{
    // A server that never ends its answer must not take all memory.
    private const int MaxLength = 512 * 1024 * 1024;
    private const int ChunkLength = 64 * 1024;

    // Stalls are noticed by the progress, not by a fixed time for the whole.
    private static readonly HttpClient Client = new() { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Ends when no request is on its way any more.</summary>
    internal static Task AllSent { get; private set; } = Task.CompletedTask;

    private readonly CancellationTokenSource cancellation = new();
    private volatile bool isDone;

    public string Url { get; } = url;

    /// <summary>Also true after a failure; the members below say which.</summary>
    public bool IsDone => isDone;

    /// <summary>Null when all went well.</summary>
    public string? Error { get; private set; }

    /// <summary>The status of the answer; 0 before there is one.</summary>
    public long ResponseCode { get; private set; }

    /// <summary>From 0 to 1. It moves with every piece that arrives, also when the server doesn't tell the length.</summary>
    public float Progress { get; private set; }

    /// <summary>Null until the whole answer is here.</summary>
    public DownloadHandler? Download { get; private set; }

    // An "async void" would make whoever runs the game in a context of his own, as tests do, wait for the download and go on in
    // another thread.
    public void Send() => AllSent = Task.WhenAll(AllSent, SendAsync());

    public void Abort() => cancellation.Cancel();

    public virtual void Dispose()
    {
        Abort();
        GC.SuppressFinalize(this);
    }

    private async Task SendAsync()
    {
        try
        {
            await RunAsync(cancellation.Token).ConfigureAwait(false);
        }
        catch (Exception error)
        {
            Error ??= error.Message;
        }
        isDone = true;
    }

    protected virtual async Task RunAsync(CancellationToken token)
    {
        var data = new MemoryStream();
        await ReceiveAsync(data, MaxLength, token).ConfigureAwait(false);
        Download = new DownloadHandler(data.ToArray());
    }

    /// <summary>Writes the answer's body as it comes. One that grows too long is an error, and the rest of it stays where it is.</summary>
    protected async Task ReceiveAsync(Stream to, long maxLength, CancellationToken token)
    {
        using var response = await Client.GetAsync(Url, HttpCompletionOption.ResponseHeadersRead, token).ConfigureAwait(false);
        ResponseCode = (long)response.StatusCode;
        if (ResponseCode >= 400)
            Error = $"HTTP {ResponseCode} {response.ReasonPhrase}";

        var length = response.Content.Headers.ContentLength;
        await using var stream = await response.Content.ReadAsStreamAsync(token).ConfigureAwait(false);
        var chunk = new byte[ChunkLength];
        long received = 0;
        while (await stream.ReadAsync(chunk, token).ConfigureAwait(false) is > 0 and var count)
        {
            received += count;
            if (received > maxLength)
                throw new InvalidDataException("The answer is too long");
            to.Write(chunk, 0, count);
            Progress = length > 0 ? (float)received / length.Value : 1 - (ChunkLength / (float)(ChunkLength + received));
        }
        Progress = 1;
    }
}
