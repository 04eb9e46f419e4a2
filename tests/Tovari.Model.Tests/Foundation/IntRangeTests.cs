/*
 * Checks integer ranges with inclusive bounds: how overlaps are split, how ranges sort and hash,
 * and how they serve as dictionary keys. Ranges are written as text such as "1-10" and parsed by
 * CreateRange. CreateRanks builds a new table of three ranks for each dictionary test, so
 * additions in one test do not reach another.
 */
using Newtonsoft.Json;

namespace Tovari;

public class IntRangeTests
{
    /// <summary>
    /// Because both bounds belong to a range, 1-5 and 5-9 share the number 5, which becomes the
    /// piece 5-5. Gaps stay uncovered, as 4 does between 1-3 and 5-8.
    /// </summary>
    [Theory]
    [InlineData("1-10 5-15", "1-4 5-10 11-15")]
    [InlineData("5-15 1-10", "1-4 5-10 11-15")]
    [InlineData("1-10 3-4", "1-2 3-4 5-10")]
    [InlineData("5-8 1-3", "1-3 5-8")]
    [InlineData("1-5 5-9", "1-4 5-5 6-9")]
    [InlineData("1-3 1-3", "1-3")]
    [InlineData("1-10 5-15 12-20", "1-4 5-10 11-11 12-15 16-20")]
    [InlineData("30-40 1-100 10-20", "1-9 10-20 21-29 30-40 41-100")]
    public void Overlapping_ranges_are_split_at_every_bound(string bands, string pieces)
    {
        var keys = bands.Split(' ').Select(CreateRange).ToList();
        Assert.Equal(pieces.Split(' ').Select(CreateRange), IntRangeKey.Merge(keys));
        if (keys.Count == 2)
            Assert.Equal(pieces.Split(' ').Select(CreateRange), keys[0].Split(keys[1]));
    }

    /// <summary>
    /// The result is the upper bound of the range before the rank's own: 50 lies in 11-100, so 10.
    /// Rank 1000 is behind the whole table and gets its last bound, 100.
    /// </summary>
    [Theory]
    [InlineData(1, null)]
    [InlineData(5, 1)]
    [InlineData(50, 10)]
    [InlineData(1000, 100)]
    public void The_next_better_range_is_found_by_rank(int rank, int? high)
    {
        Assert.Equal(high, CreateRanks().GetNextKeyHigh(rank));
        Assert.Null(new IntRangeDictionary<string>().GetNextKeyHigh(rank));
    }

    [Fact]
    public void Values_are_found_only_by_their_exact_range()
    {
        var ranks = CreateRanks();
        // 3-3 lies inside 2-10, but a lookup compares bounds and does not test containment.
        Assert.False(ranks.TryGetValue(CreateRange("3-3"), out _));
        Assert.True(ranks.TryGetValue(CreateRange("2-10"), out var prize));
        Assert.Equal("silver", prize);
    }

    [Fact]
    public void Ranges_keep_their_order_and_duplicates_throw()
    {
        var ranks = CreateRanks();
        var error = Assert.Throws<ArgumentException>(() => ranks.Add(CreateRange("1-1"), "again"));
        Assert.Equal("key [IntRangeKey low=1 high=1] has already contained !!", error.Message);

        var view = ranks.Items;
        ranks.Add(CreateRange("0-0"), "none");
        // Items is one live view that shows later additions, in the order they were added and not
        // sorted by bounds.
        Assert.Same(view, ranks.Items);
        Assert.Equal(["gold", "silver", "bronze", "none"], view.Values);
    }

    [Fact]
    public void Ranges_are_serialized_without_the_cached_dictionary()
    {
        var ranks = CreateRanks();
        _ = ranks.Items;
        var text = JsonConvert.SerializeObject(ranks);
        Assert.StartsWith("""{"keys":[{"low":1,"high":1},""", text);
        Assert.DoesNotContain("dic", text);
        Assert.Equal(ranks.Items, JsonConvert.DeserializeObject<IntRangeDictionary<string>>(text)!.Items);
    }

    [Fact]
    public void Keys_hash_and_sort_by_both_bounds()
    {
        // The values fit (17 * 31 + low) * 31 + high: 16337 for 0-0, and 31 + 2 more for 1-2.
        Assert.Equal([16337, 16370], new[] { CreateRange("0-0"), CreateRange("1-2") }.Select(key => key.GetHashCode()));
        Assert.Throws<ArgumentException>(() => new IntRangeKey(5, 4));
        IntRangeKey?[] keys = [null, CreateRange("2-3"), CreateRange("1-9"), CreateRange("1-4")];
        // Null sorts last here, unlike in the default comparer.
        Assert.Equal([CreateRange("1-4"), CreateRange("1-9"), CreateRange("2-3"), null], keys.Order(IntRangeKeyComparer.instance));
    }

    private static IntRangeDictionary<string> CreateRanks()
    {
        var ranks = new IntRangeDictionary<string>();
        ranks.Add(CreateRange("1-1"), "gold");
        ranks.Add(CreateRange("2-10"), "silver");
        ranks.Add(CreateRange("11-100"), "bronze");
        return ranks;
    }

    /// <summary>
    /// Bounds must not be negative, since a minus sign would be taken as the separator.
    /// </summary>
    private static IntRangeKey CreateRange(string text)
    {
        var bounds = text.Split('-');
        return new IntRangeKey(int.Parse(bounds[0]), int.Parse(bounds[1]));
    }
}
