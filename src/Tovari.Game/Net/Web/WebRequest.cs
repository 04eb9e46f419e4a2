namespace Tovari;

/// <summary>
/// Downloads a file, unless a subclass finds it in a cache. Runs in the background after <see cref="Send"/>; the caller polls <see cref="IsDone"/>.
/// </summary>
public class WebRequest(string url) : IDisposable
{
    // Limits the memory that an endless response can use.
    private const int MaxLength = 512 * 1024 * 1024;
    private const int ChunkLength = 64 * 1024;

    // No fixed timeout: callers detect a stalled download by its progress.
    private static readonly HttpClient Client = new() { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>A task that completes when all requests sent so far have ended.</summary>
    internal static Task AllRequestsEnded { get; private set; } = Task.CompletedTask;

    private readonly CancellationTokenSource cancellation = new();
    private volatile bool isDone;

    public string Url { get; } = url;

    /// <summary>Whether the request has ended, successfully or not.</summary>
    public bool IsDone => isDone;

    /// <summary>The error message; null if there was no error.</summary>
    public string? Error { get; private set; }

    /// <summary>The HTTP status code; 0 until the server responds.</summary>
    public long ResponseCode { get; private set; }

    /// <summary>
    /// The downloaded share, from 0 to 1. Increases with every chunk that arrives, even if the server doesn't send the total length.
    /// </summary>
    public float Progress { get; private set; }

    /// <summary>The response; null until it is complete. Requests that store the response in a file never set it.</summary>
    public ResponseBody? ResponseBody { get; private set; }

    // Not "async void", because synchronization contexts, such as those of tests, wait for the end of such methods.
    public void Send() => AllRequestsEnded = Task.WhenAll(AllRequestsEnded, SendAsync());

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
        ResponseBody = new ResponseBody(data.ToArray());
    }

    /// <summary>
    /// Writes the response body to a stream while it arrives. Throws an exception if it is longer than <paramref name="maxLength"/> bytes.
    /// </summary>
    protected async Task ReceiveAsync(Stream target, long maxLength, CancellationToken token)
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
                throw new InvalidDataException("The response is too long");
            target.Write(chunk, 0, count);
            // If the total length is unknown, the progress increases with every chunk, but stays below 1.
            Progress = length > 0 ? (float)received / length.Value : 1 - (ChunkLength / (float)(ChunkLength + received));
        }
        Progress = 1;
    }
}
