/*
 * Checks four small helpers that are independent of one another: a controller that holds one
 * pending action, a combined sort order, a blocking queue and the range checks for pairs.
 */
namespace Tovari;

public class SmallContainerTests
{
    [Fact]
    public void A_pending_action_runs_once_unless_one_of_higher_priority_replaces_it()
    {
        var calls = "";
        var controller = new PriorityActionController();
        controller.TryAdd(5, () => calls += "A");
        controller.TryAdd(5, () => calls += "B");
        controller.TryAdd(6, () =>
        {
            // D has a lower priority than the running C but must still be accepted, so C may no
            // longer count as pending while it runs.
            calls += "C";
            controller.TryAdd(1, () => calls += "D");
        });
        controller.TryAction();
        Assert.Equal("C", calls);
        controller.TryAction();
        controller.TryAction();
        Assert.Equal("CD", calls);
    }

    [Fact]
    public void The_first_comparison_with_a_difference_decides_the_order()
    {
        var sorter = new SortManager<(int Level, int Id)>();
        sorter.Add((a, b) => b.Level - a.Level, SortOrderType.Descending);
        // The functions return b − a, which List.Sort takes as descending. Ascending therefore has
        // to reverse the sign: for the Ids 3 and 9, 6 becomes negative and 3 comes first.
        sorter.Add((a, b) => b.Id - a.Id, SortOrderType.Ascending);
        var list = new List<(int, int)> { (1, 1), (2, 9), (2, 3) };
        list.Sort(sorter.SortByCombinedFuncs);
        Assert.Equal([(2, 3), (2, 9), (1, 1)], list);
    }

    [Fact]
    public async Task Dequeue_blocks_until_another_thread_adds_an_item()
    {
        var queue = new BlockingQueue<int>();
        var taker = Task.Run(() => (queue.Dequeue(), queue.Dequeue()));
        queue.Enqueue(1);
        queue.Enqueue(2);
        // Awaiting at once would hang the test if Enqueue didn't wake the taker.
        Polling.WaitUntil(() => taker.IsCompleted, "Dequeue didn't return");
        Assert.Equal((1, 2), await taker);
    }

    /// <summary>
    /// Both ends belong to a range: 1–5 continues at 6, so a next start of 5 or 7 isn't continuous.
    /// </summary>
    [Theory]
    [InlineData(1, 5, 5, 9, true, false)]
    [InlineData(6, 9, 1, 5, true, true)]
    [InlineData(1, 5, 3, 8, false, false)]
    [InlineData(1, 5, 7, 9, true, false)]
    public void Ranges_are_checked_for_overlaps_and_gaps(int a1, int a2, int b1, int b2, bool separate, bool continuous)
    {
        var pairs = new[] { new Pair<int, int>(a1, a2), new Pair<int, int>(b1, b2) };
        Assert.Equal(separate, Record.Exception(() => pairs.CheckOverlap("x")) == null);
        Assert.Equal(continuous, Record.Exception(() => pairs.CheckContinuity("x")) == null);
        Assert.Equal($"[{a1}, {a2}]", pairs[0].ToString());
    }
}
