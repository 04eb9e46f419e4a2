namespace Tovari;

/// <summary>Passes its items to a handler on the thread pool, one at a time and in order.</summary>
public sealed class PoissonQueue<T>
{
    private readonly Queue<T> queue = new();
    private readonly Action<T> readCallback;
    private readonly PoissonTaskProcessor taskProcessor;
    private volatile bool closed;

    public PoissonQueue(Action<T> readCallback)
    {
        this.readCallback = readCallback;
        taskProcessor = new PoissonTaskProcessor(ProcessOne, NeedProcessing);
    }

    public int Count
    {
        get
        {
            lock (queue)
                return queue.Count;
        }
    }

    public void Enqueue(T obj)
    {
        lock (queue)
            queue.Enqueue(obj);
        taskProcessor.OnAddedTask();
    }

    public void Clear()
    {
        lock (queue)
            queue.Clear();
    }

    /// <summary>Stops calling the handler. Waiting items stay in the queue until <see cref="Clear"/>.</summary>
    public void Close() => closed = true;

    private bool ProcessOne()
    {
        T? item;
        lock (queue)
        {
            if (closed || !queue.TryDequeue(out item))
                return false;
        }
        readCallback(item);
        return true;
    }

    private bool NeedProcessing() => !closed && Count > 0;
}
