/*
 * Hands elements from producer to consumer threads in order of arrival; the inner queue is also
 * the lock and the monitor for waiting.
 */
namespace Tovari;

/// <summary>A thread-safe queue. <see cref="Dequeue"/> waits until there is an element.</summary>
public class BlockingQueue<T>
{
    private readonly Queue<T> queue = new();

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
        {
            queue.Enqueue(obj);
            Monitor.Pulse(queue);
        }
    }

    public T Dequeue()
    {
        lock (queue)
        {
            // Waiting releases the lock, and a wake-up may come from the timeout or after another
            // consumer took the element, so the count is checked again.
            while (queue.Count == 0)
                Monitor.Wait(queue, 500);
            return queue.Dequeue();
        }
    }

    public void Clear()
    {
        lock (queue)
            queue.Clear();
    }
}
