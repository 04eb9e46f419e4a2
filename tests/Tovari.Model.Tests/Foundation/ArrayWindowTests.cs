/*
 * Checks a window that trims both ends of an array without copying it, and a cursor that steps
 * both ways through a list. The window tests look for writes reaching the array, while the cursor
 * tests check that trimming leaves the source list alone.
 */
namespace Tovari;

[Collection("Shared state")]
public class ArrayWindowTests
{
    [Fact]
    public void A_trimmed_window_still_writes_to_the_original_array()
    {
        int[] array = [10, 20, 30, 40];
        var window = new FastResizeArray<int>(array);
        window.TrimStart(1);
        window.TrimEnd(1);

        Assert.Equal([20, 30], window);
        // Indexes count from the window's start, and the trimmed 10 is no longer found.
        Assert.Equal((1, -1), (window.IndexOf(30), window.IndexOf(10)));
        window[0] = 7;
        Assert.Equal(7, array[1]);
        Assert.Equal("FastResizeArray.Add not implemented", Assert.Throws<NotImplementedException>(() => window.Add(1)).Message);
    }

    [Fact]
    public void Trimming_too_far_warns_and_leaves_nothing()
    {
        using var log = new LogCapture();
        var fromStart = new FastResizeArray<int>(new int[5]);
        fromStart.TrimStart(6);
        var fromEnd = new FastResizeArray<int>(new int[5]);
        fromEnd.TrimEnd(7);

        Assert.Equal((0, 0), (fromStart.Count, fromEnd.Count));
        Assert.Empty(fromEnd);
        Assert.DoesNotContain(0, fromEnd);
        // The first message compares the new start 6 with the end 5, the second the start 0 with
        // the new end 5 - 7 = -2.
        Assert.Equal(
            ["Tried to TrimStart FastResizeArray beyond bounds! 6 > 5 -- trimming by 6",
             "Tried to TrimEnd FastResizeArray beyond bounds! 0 > -2 -- trimming by 7"], log.Messages);
    }

    [Fact]
    public void A_cursor_moves_both_ways_and_resets_to_the_first_element()
    {
        var cursor = new TwoWayListEnumerator<string>(["a", "b", "c"]);
        Assert.Equal([true, true, true, false], new[] { 0, 1, 2, 3 }.Select(_ => cursor.MoveNext()));
        Assert.Equal("c", cursor.Current);
        // A failed move leaves the position unchanged, so only two steps back remain from "c".
        Assert.Equal([true, true, false], new[] { 0, 1, 2 }.Select(_ => cursor.MovePrevious()));
        Assert.Equal("a", cursor.Current);
        cursor.Index = 2;
        cursor.Reset();
        Assert.Equal("a", cursor.Current);
    }

    [Fact]
    public void Trimming_a_cursor_does_not_change_the_original_list()
    {
        List<int> list = [1, 2, 3, 4];
        var cursor = new TwoWayListEnumerator<int>(list) { Index = 3 };
        cursor.TrimToCurrent();
        // Index 3 is the last element, so nothing was cut; index 1 below keeps two elements.
        Assert.Equal(4, cursor.Count);
        cursor.Index = 1;
        cursor.TrimToCurrent();
        Assert.Equal((2, 4), (cursor.Count, list.Count));
        Assert.Equal("TwoWayListEnumerator<Int32>System.Int32[2]:{1,2,};", cursor.ToString());
    }

    [Fact]
    public void The_shared_empty_cursor_cannot_be_moved()
    {
        var empty = TwoWayListEnumerator<int>.Empty;
        // The empty cursor is one shared instance, so setting its index must have no effect.
        empty.Index = 5;
        empty.Reset();
        Assert.Equal((-1, 0, false), (empty.Index, empty.Count, empty.MoveNext()));
    }
}
