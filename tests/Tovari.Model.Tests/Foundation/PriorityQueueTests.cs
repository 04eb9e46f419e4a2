/*
 * Checks a binary heap queue that returns the smallest priority first, down to the exact order of
 * its internal array. ReferenceHeap receives the same operations as the queue, and the two must
 * hold equal entries after each step. The layout matters because it decides the order in which
 * equal priorities come out. Further tests cover merging, invalid calls and a JSON round trip.
 */
using Newtonsoft.Json;

namespace Tovari;

public class PriorityQueueTests
{
    /// <summary>
    /// Equal priorities do not come out first in, first out. Removing "a" from a, b, c, d moves the
    /// last entry "d" to the root, where it stays because ties are not swapped; then "c" follows in
    /// the same way.
    /// </summary>
    [Theory]
    [InlineData("abc", "acb")]
    [InlineData("abcd", "adcb")]
    public void Elements_of_equal_priority_are_dequeued_in_a_fixed_order(string enqueued, string dequeued)
    {
        var queue = new PriorityQueue<int, char>();
        foreach (var value in enqueued)
            queue.Enqueue(7, value);
        Assert.Equal(dequeued, string.Concat(dequeued.Select(_ => queue.DequeueValue())));
    }

    [Fact]
    public void Heap_layout_matches_a_reference_implementation_after_every_operation()
    {
        var random = new Random(9);
        var queue = new PriorityQueue<int, int>(64);
        var expected = new ReferenceHeap();
        for (var step = 0; step < 20000; step++)
        {
            var choice = random.Next(10);
            // An empty queue must enqueue. Otherwise about half of the steps add, three in ten
            // take the root and two in ten remove an arbitrary entry.
            if (queue.Count == 0 || choice < 5)
            {
                // Only twelve priorities are used, so ties are frequent, and the step number makes
                // each entry unique. Remove can therefore match only the chosen slot.
                var priority = random.Next(12);
                queue.Enqueue(priority, step);
                expected.Add(priority, step);
            }
            else if (choice < 8)
            {
                Assert.Equal(expected.Entries[0].Value, queue.DequeueValue());
                expected.RemoveAt(0);
            }
            else
            {
                var index = random.Next(queue.Count);
                Assert.True(queue.Remove(queue.BaseHeap[index]));
                expected.RemoveAt(index);
            }
            Assert.Equal(expected.Entries, queue);
        }
    }

    [Fact]
    public void Merged_queues_return_all_elements_in_order()
    {
        var random = new Random(2);
        KeyValuePair<int, int>[] pairs = [.. Enumerable.Range(0, 101).Select(i => new KeyValuePair<int, int>(random.Next(40), i))];
        var half = new PriorityQueue<int, int>(pairs[..50]);
        var queue = PriorityQueue<int, int>.MergeQueues(half, new PriorityQueue<int, int>(pairs[50..]));

        // Merging must leave its inputs untouched.
        Assert.Equal(50, half.Count);
        var dequeued = new List<KeyValuePair<int, int>>();
        while (!queue.IsEmpty)
            dequeued.Add(queue.Dequeue());
        Assert.Equal(pairs.Select(pair => pair.Key).Order(), dequeued.Select(pair => pair.Key));
        // Values of equal priority may come out in any order, so they are only checked for
        // completeness.
        Assert.Equal(pairs.Select(pair => pair.Value).Order(), dequeued.Select(pair => pair.Value).Order());
    }

    [Fact]
    public void Invalid_queue_operations_throw()
    {
        var queue = new PriorityQueue<int, int>();
        Assert.Equal("Priority queue is empty", Assert.Throws<InvalidOperationException>(() => queue.Dequeue()).Message);
        Assert.Throws<ArgumentOutOfRangeException>(() => queue.RemoveAt(0, true));
        Assert.Throws<ArgumentNullException>(() => new PriorityQueue<int, int>(4, null!));
        // This comparer sorts like the default one but is a different object, so the two do not
        // count as equal.
        var other = new PriorityQueue<int, int>(Comparer<int>.Create((a, b) => a.CompareTo(b)));
        Assert.Equal("Priority queues to be merged must have equal comparers",
            Assert.Throws<InvalidOperationException>(() => PriorityQueue<int, int>.MergeQueues(queue, other)).Message);
    }

    [Fact]
    public void A_deserialized_queue_ignores_stored_comparers_and_uses_the_default_order()
    {
        var queue = new PriorityQueue<long, string>();
        foreach (var priority in new[] { 3, 1, 2 })
            queue.Enqueue(priority, "p" + priority);

        var settings = new JsonSerializerSettings { TypeNameHandling = TypeNameHandling.None };
        var text = JsonConvert.SerializeObject(queue, settings);
        // The missing first letter lets the check match both "Comparer" and "comparer".
        Assert.DoesNotContain("omparer", text);
        // The member goes right behind the opening brace. With TypeNameHandling.All, Json.NET
        // would act on the type name if it mapped this member.
        var stored = text.Insert(1, "\"_comparer\":{\"$type\":\"System.IO.FileInfo\"},");
        var read = JsonConvert.DeserializeObject<PriorityQueue<long, string>>(
            stored, new JsonSerializerSettings { TypeNameHandling = TypeNameHandling.All })!;

        // Enqueueing needs a working comparer after reading, and "p0" must rise to the front.
        read.Enqueue(0, "p0");
        Assert.Equal(["p0", "p1", "p2", "p3"], new[] { 0, 1, 2, 3 }.Select(_ => read.DequeueValue()));
    }

    /// <summary>A second, recursive implementation of the same heap.</summary>
    private class ReferenceHeap
    {
        public readonly List<KeyValuePair<int, int>> Entries = [];

        public void Add(int priority, int value)
        {
            Entries.Add(new(priority, value));
            Up(Entries.Count - 1);
        }

        public void RemoveAt(int index)
        {
            // The last entry fills the gap. If the removed entry was itself the last, nothing is
            // left to repair.
            Entries[index] = Entries[^1];
            Entries.RemoveAt(Entries.Count - 1);
            // The moved entry comes from another branch, so it can be smaller than its new parent.
            // Only if it did not rise may it have to sink.
            if (index < Entries.Count && Up(index) == index)
                Down(index);
        }

        private int Up(int index)
        {
            var parent = (index - 1) / 2;
            // The strict comparison leaves ties in place, which the layout check depends on.
            return index > 0 && Entries[parent].Key > Entries[index].Key ? Up(Swap(index, parent)) : index;
        }

        private void Down(int index)
        {
            var children = new[] { 2 * index + 1, 2 * index + 2 }.Where(child => child < Entries.Count).ToArray();
            if (children.Length == 0)
                return;
            // MinBy returns the first minimum, so the left child wins a tie.
            var child = children.MinBy(c => Entries[c].Key);
            if (Entries[child].Key < Entries[index].Key)
                Down(Swap(index, child));
        }

        private int Swap(int from, int to)
        {
            (Entries[from], Entries[to]) = (Entries[to], Entries[from]);
            return to;
        }
    }
}
