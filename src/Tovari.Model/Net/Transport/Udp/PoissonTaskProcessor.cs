namespace Tovari;

/// <summary>Runs work on the thread pool, one piece at a time. Uses no thread while there is no work.</summary>
/// <param name="processOne">Does one piece of work; returns false if there was none or it has failed.</param>
/// <param name="needProcessing">Returns whether there is work to do.</param>
public sealed class PoissonTaskProcessor(Func<bool> processOne, Func<bool> needProcessing) : IThreadPoolWorkItem
{
    private int taskProcessing;

    /// <summary>Must be called after work was added.</summary>
    public void OnAddedTask()
    {
        if (TryBeginProcessing())
            ThreadPool.UnsafeQueueUserWorkItem(this, false);
    }

    /// <summary>Like <see cref="OnAddedTask"/>, for callers that don't know whether there is work.</summary>
    public void Refresh()
    {
        if (Volatile.Read(ref taskProcessing) == 0 && needProcessing())
            OnAddedTask();
    }

    void IThreadPoolWorkItem.Execute()
    {
        do
        {
            Process();
            Interlocked.Exchange(ref taskProcessing, 0);
        }
        // A thread that has added work in the meantime didn't start a worker, because this one still seemed to be busy.
        while (needProcessing() && TryBeginProcessing());
    }

    private void Process()
    {
        try
        {
            while (processOne())
            {
            }
        }
        catch (Exception error)
        {
            LogService.LogWarning("Exception at PoissonTaskProcessor: " + error);
        }
    }

    private bool TryBeginProcessing() => Volatile.Read(ref taskProcessing) == 0 && Interlocked.CompareExchange(ref taskProcessing, 1, 0) == 0;
}
