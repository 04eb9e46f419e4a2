/*
 * Checks that PoissonQueue passes its items to the handler one at a time and in order, survives a
 * throwing handler and can be closed. The handlers put what they receive into a
 * BlockingCollection, from which the test takes it with a timeout, so a lost item fails the test
 * instead of blocking it.
 */
using System.Collections.Concurrent;

namespace Tovari;

public class PoissonQueueTests
{
    [Fact]
    public void Items_of_many_threads_are_handled_once_each_and_one_at_a_time()
    {
        const int THREADS = 8, ITEMS = 2000;
        var (running, overlaps) = (0, 0);
        var handled = new BlockingCollection<(int Thread, int Item)>();
        var queue = new PoissonQueue<(int, int)>(item =>
        {
            // An overlap is counted before the item is added. Once the test has taken the last
            // item, the count is therefore final.
            if (Interlocked.Increment(ref running) > 1)
                Interlocked.Increment(ref overlaps);
            handled.Add(item);
            Interlocked.Decrement(ref running);
        });

        Parallel.For(0, THREADS, thread =>
        {
            for (var i = 0; i < ITEMS; i++)
                queue.Enqueue((thread, i));
        });

        var all = Enumerable.Range(0, THREADS * ITEMS).Select(_ => Polling.TakeItem(handled, "An item wasn't handled")).ToArray();
        Assert.Equal(0, overlaps);
        // Grouping keeps the order of arrival, so this finds duplicates and swapped items of one
        // thread. The order between threads is left open.
        Assert.All(all.GroupBy(i => i.Thread), items => Assert.Equal(Enumerable.Range(0, ITEMS), items.Select(i => i.Item)));
    }

    [Fact]
    public void An_exception_does_not_stop_the_handling_of_later_items()
    {
        var handled = new BlockingCollection<int>();
        // Item 0 throws while the argument is evaluated, before Add runs, so only item 1 can reach
        // the collection.
        var queue = new PoissonQueue<int>(item => handled.Add(item > 0 ? item : throw new InvalidOperationException()));
        queue.Enqueue(0);
        queue.Enqueue(1);

        Assert.Equal(1, Polling.TakeItem(handled, "The second item wasn't handled"));
    }

    [Fact]
    public void A_closed_queue_keeps_its_items_without_handling_them()
    {
        var queue = new PoissonQueue<int>(_ => Assert.Fail("The closed queue has handled an item"));
        // Closing comes first, because an open queue could handle the item before it is counted.
        queue.Close();
        queue.Enqueue(1);
        Assert.Equal(1, queue.Count);

        queue.Clear();
        Assert.Equal(0, queue.Count);
    }
}
