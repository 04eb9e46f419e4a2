using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A download that a routine can wait for. It gives up when nothing has arrived for a while, here or in any other: one
/// that waits its turn behind the others isn't stalled. A stalled request is only marked; its owner disposes it.
/// </summary>
public sealed class WWWWrapper : WaitCondition, IDisposable
{
    public const int TIMEOUT_SECONDS = 30;

    /// <summary>So close to its end a text counts as arrived and no longer as stalled.</summary>
    public const float TextArrived = 0.999f;

    /// <summary>All downloads that nobody has disposed yet.</summary>
    public static HashSet<WWWWrapper> WWWWrapperSet => World.Current.State<HashSet<WWWWrapper>>();

    private readonly float timeoutProgress;
    private double lastProgressTime = Time.RealNow;
    private float lastTotalProgress;

    /// <param name="parent">The request; it is disposed with this.</param>
    /// <param name="timeoutProgress">From this progress on the download can't stall; 0 never looks for a stall.</param>
    public WWWWrapper(WebRequest parent, float timeoutProgress)
    {
        this.parent = parent;
        this.timeoutProgress = timeoutProgress;
        WWWWrapperSet.Add(this);
    }

    public static float TotalProgress => WWWWrapperSet.Sum(w => w.progress);

    public WebRequest parent { get; set; }

    public WWWWrapperError ErrorType { get; private set; }

    public override bool keepWaiting => !isDone;

    /// <summary>Whether there is nothing more to wait for, be it success or failure.</summary>
    public bool isDone
    {
        get
        {
            // First, since the request runs on beside this: its error is there before it is done.
            var hasEnded = parent.IsDone;
            if (isError && ErrorType == WWWWrapperError.None)
                ErrorType = WWWWrapperError.Error;
            if (hasEnded || ErrorType.IsNotNone())
                return true;
            if (progress < timeoutProgress)
                CheckStall();
            return ErrorType.IsNotNone();
        }
    }

    public bool isError => parent.Error != null;

    public bool IsSuccess => responseCode is (>= 200 and <= 299) or 304;

    public string? error => ErrorType == WWWWrapperError.Timeout ? "time out" : parent.Error;

    public string url => parent.Url;

    public long responseCode => parent.ResponseCode;

    public float progress => parent.Progress;

    public DownloadHandler? downloadHandler => parent.Download;

    public string? text => downloadHandler?.text;

    public byte[]? bytes => downloadHandler?.data;

    public static void AbortAll()
    {
        foreach (var wrapper in WWWWrapperSet)
            wrapper.parent.Abort();
    }

    public void Send() => parent.Send();

    public void Dispose()
    {
        parent.Dispose();
        WWWWrapperSet.Remove(this);
    }

    private void CheckStall()
    {
        var total = TotalProgress;
        if (total != lastTotalProgress)
            lastProgressTime = Time.RealNow;
        lastTotalProgress = total;
        if (Time.RealNow - lastProgressTime >= TIMEOUT_SECONDS)
            ErrorType = WWWWrapperError.Timeout;
    }
}
