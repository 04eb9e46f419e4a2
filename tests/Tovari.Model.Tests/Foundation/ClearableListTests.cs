/*
 * Checks a growable list that keeps its element count apart from its storage. Clear and
 * RemoveRangeNoOverwrite leave old values in the slots behind the end, where the indexer can still
 * read them. The Contents helper enumerates, which stops at size, so tests use it for the live
 * elements and use indexes for the slots behind them.
 */
namespace Tovari;

public class ClearableListTests
{
    [Fact]
    public void List_capacity_starts_at_32_and_doubles()
    {
        var list = new ClearableList<int>();
        // Before the first Add there is no storage, and ToArray returns null instead of an empty
        // array.
        Assert.Null(list.ToArray());
        foreach (var (count, capacity) in new[] { (1, 32), (32, 32), (33, 64), (65, 128) })
        {
            while (list.size < count)
                list.Add(list.size);
            Assert.Equal(capacity, list.Capacity);
        }
    }

    /// <summary>
    /// An empty list takes the larger of 32 and the added count, so 40 gives exactly 40. A filled
    /// one doubles until everything fits: 30 + 100 = 130 goes past 64 and 128 to 256.
    /// </summary>
    [Theory]
    [InlineData(0, 5, 32)]
    [InlineData(0, 40, 40)]
    [InlineData(30, 2, 32)]
    [InlineData(30, 5, 64)]
    [InlineData(30, 100, 256)]
    public void Adding_a_range_increases_the_capacity_as_needed(int before, int added, int capacity)
    {
        var list = new ClearableList<int>();
        for (var i = 0; i < before; i++)
            list.Add(i);
        list.AddRange([.. Enumerable.Range(before, added)]);

        Assert.Equal(capacity, list.Capacity);
        Assert.Equal(Enumerable.Range(0, before + added), Contents(list));
    }

    [Fact]
    public void A_list_can_be_appended_to_itself()
    {
        var list = CreateList("a", "b");
        // The list is source and target at once, so only the two elements present at the start may
        // be copied.
        list.AddRange(list);
        Assert.Equal(["a", "b", "a", "b"], Contents(list));
    }

    [Fact]
    public void Clearing_keeps_the_storage_and_its_old_values()
    {
        var list = CreateList("a", "b");
        list.Clear();
        Assert.Equal((0, 32, "a"), (list.size, list.Capacity, list[0]));
        // Pop on an empty list returns null here, whereas PopLast throws.
        Assert.Null(list.Pop());
        list.Release();
        Assert.False(list.Contains("a"));
        Assert.Equal(0, list.Capacity);
    }

    /// <summary>
    /// Index 2 equals the size and is a plain append; -1 is treated the same way instead of
    /// throwing.
    /// </summary>
    [Theory]
    [InlineData(-1, "a b x")]
    [InlineData(0, "x a b")]
    [InlineData(1, "a x b")]
    [InlineData(2, "a b x")]
    public void Inserting_outside_the_list_appends(int index, string result)
    {
        var list = CreateList("a", "b");
        list.Insert(index, "x");
        Assert.Equal(result.Split(' '), Contents(list));
    }

    /// <summary>
    /// A range that does not fit is ignored as a whole, not shortened: 3 + 3 exceeds 5, so nothing
    /// is removed, while 2 + 3 just fits.
    /// </summary>
    [Theory]
    [InlineData(2, 3, "a b")]
    [InlineData(3, 3, "a b c d e")]
    [InlineData(-1, 2, "a b c d e")]
    [InlineData(1, 2, "a d e")]
    public void Removing_a_range_clears_the_slots_that_it_leaves(int index, int count, string result)
    {
        var list = CreateList("a", "b", "c", "d", "e");
        list.RemoveRange(index, count);
        Assert.Equal(result.Split(' '), Contents(list));
        for (var i = list.size; i < 5; i++)
            Assert.Null(list[i]);
    }

    [Fact]
    public void Removing_without_overwriting_keeps_old_values_behind_the_end()
    {
        var list = CreateList("a", "b", "c", "d", "e");
        list.RemoveRangeNoOverwrite(1, 2);
        Assert.Equal(["a", "d", "e"], Contents(list));
        // "d" and "e" were copied down to slots 1 and 2, and their old slots were not cleared.
        Assert.Equal(["d", "e"], [list[3], list[4]]);
    }

    [Fact]
    public void Only_the_first_equal_element_is_removed()
    {
        var list = CreateList("a", "b", "a");
        Assert.True(list.Remove("a"));
        Assert.False(list.Remove("x"));
        Assert.Equal(["b", "a"], Contents(list));
        Assert.Equal("a", list.PopLast());
        Assert.Equal("b", list.Pop());
        Assert.Throws<IndexOutOfRangeException>(() => list.PopLast());
    }

    [Fact]
    public void ToArray_returns_the_internal_storage_until_the_list_grows()
    {
        var list = CreateList("a", "b");
        var array = list.ToArray()!;
        list[0] = "x";
        // The array has just two elements, so ToArray cuts the storage to size and shares it. The
        // next Add finds no room and moves the list to a new array.
        Assert.Equal(["x", "b"], array);
        list.Add("c");
        list[0] = "y";
        Assert.Equal("x", array[0]);
    }

    [Fact]
    public void Sorting_keeps_equal_elements_in_their_order()
    {
        var random = new Random(3);
        for (var size = 0; size < 60; size++)
        {
            (int Key, int OriginalIndex)[] items = [.. Enumerable.Range(0, size).Select(i => (random.Next(10), i))];
            var list = new ClearableList<(int Key, int OriginalIndex)>();
            list.AddRange(items);
            // OrderBy is stable and OriginalIndex takes no part in the comparison, so swapped
            // equal keys would show up. Subtracting cannot overflow with keys from 0 to 9.
            list.Sort((left, right) => left.Key - right.Key);
            Assert.Equal(items.OrderBy(item => item.Key), Contents(list));
        }
    }

    [Fact]
    public void Enumeration_includes_elements_added_during_it()
    {
        var list = new ClearableList<int>();
        list.Add(3);
        var sum = 0;
        foreach (var number in list)
        {
            sum += number;
            // The loop sees its own additions and ends after 3 + 2 + 1 + 0 = 6.
            if (number > 0)
                list.Add(number - 1);
        }
        Assert.Equal(6, sum);
    }

    private static ClearableList<string> CreateList(params string[] items)
    {
        var list = new ClearableList<string>();
        foreach (var item in items)
            list.Add(item);
        return list;
    }

    private static List<T> Contents<T>(ClearableList<T> list)
    {
        var contents = new List<T>();
        foreach (var item in list)
            contents.Add(item);
        return contents;
    }
}
