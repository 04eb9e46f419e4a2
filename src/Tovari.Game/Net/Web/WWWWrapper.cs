using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A download that a coroutine can wait for. It times out only if no current download has made progress for <see cref="TIMEOUT_SECONDS"/>, because a
/// download may have to wait for the others. After a timeout, <see cref="isDone"/> is true, but the request continues until the caller disposes it.
/// </summary>
public sealed class WWWWrapper : WaitCondition, IDisposable
{
    public const int TIMEOUT_SECONDS = 30;

    /// <summary>Progress after which the download of a text can no longer time out.</summary>
    public const float TextTimeoutProgress = 0.999f;

    /// <summary>All downloads that haven't been disposed yet.</summary>
    public static HashSet<WWWWrapper> WWWWrapperSet => World.Current.State<HashSet<WWWWrapper>>();

    private readonly float timeoutProgress;
    private double lastProgressTime = Time.RealNow;
    private float lastTotalProgress;

    /// <param name="parent">The request. <see cref="Dispose"/> disposes it, too.</param>
    /// <param name="timeoutProgress">Progress after which the download can no longer time out, from 0 to 1; 0 disables the timeout.</param>
    public WWWWrapper(WebRequest parent, float timeoutProgress)
    {
        this.parent = parent;
        this.timeoutProgress = timeoutProgress;
        WWWWrapperSet.Add(this);
    }

    /// <summary>The sum of the progress of all current downloads, each from 0 to 1.</summary>
    public static float TotalProgress => WWWWrapperSet.Sum(w => w.progress);

    public WebRequest parent { get; set; }

    public WWWWrapperError ErrorType { get; private set; }

    public override bool keepWaiting => !isDone;

    /// <summary>Whether the download has ended, failed or timed out.</summary>
    public bool isDone
    {
        get
        {
            // IsDone is read first: the request sets its error on another thread before IsDone, so the error can't be missed.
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

    /// <summary>Whether the HTTP status reports success. The transfer can still have failed: check <see cref="ErrorType"/>, too.</summary>
    public bool IsSuccess => responseCode is (>= 200 and <= 299) or 304;

    public string? error => ErrorType == WWWWrapperError.Timeout ? "time out" : parent.Error;

    public string url => parent.Url;

    public long responseCode => parent.ResponseCode;

    public float progress => parent.Progress;

    public ResponseBody? downloadHandler => parent.ResponseBody;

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
