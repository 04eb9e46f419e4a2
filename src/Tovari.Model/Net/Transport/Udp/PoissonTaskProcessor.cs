namespace Tovari;

/// <summary>Runs work on the thread pool, one piece at a time. Without work it holds no thread.</summary>
/// <param name="processOne">Does one piece; false when there was none.</param>
/// <param name="needProcessing">Whether work waits.</param>
public sealed class PoissonTaskProcessor(Func<bool> processOne, Func<bool> needProcessing) : IThreadPoolWorkItem
{
    private int taskProcessing;

    /// <summary>To be called after work was added.</summary>
    public void OnAddedTask()
    {
        if (TryBegin())
            ThreadPool.UnsafeQueueUserWorkItem(this, false);
    }

    /// <summary>Looks for work that was added without a word.</summary>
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
        // Whoever added work meanwhile still saw this worker busy.
        while (needProcessing() && TryBegin());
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

    private bool TryBegin() => Volatile.Read(ref taskProcessing) == 0 && Interlocked.CompareExchange(ref taskProcessing, 1, 0) == 0;
}
