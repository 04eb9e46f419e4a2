/*
 * Checks the extension methods for sequences: picking elements by smallest or largest key,
 * dividing a list, summing with overflow, comparing, and the enumerator that filters units. Inputs
 * and results are packed into short strings, so that each case fits on one line. The tests share
 * no state.
 */
namespace Tovari;

public class SequenceTests
{
    /// <summary>The letters are the positions of the returned elements (a is the first). Some results look wrong, such as d for 5533.</summary>
    [Theory]
    [InlineData("5533", "d")]
    [InlineData("553", "c")]
    [InlineData("533", "bc")]
    [InlineData("353", "ac")]
    [InlineData("444", "abc")]
    [InlineData("55333", "de")]
    [InlineData("7", "a")]
    [InlineData("", "")]
    public void WhereMin_and_WhereMax_keep_their_odd_results_for_equal_keys(string keys, string expected)
    {
        var elements = keys.Select((key, i) => (Name: (char)('a' + i), Key: key - '0')).ToList();
        Assert.Equal(expected, string.Concat(elements.WhereMin(e => e.Key).Select(e => e.Name)));
        // Negating the digits turns the smallest key into the largest, so WhereMax must return the
        // same letters as WhereMin.
        Assert.Equal(expected, string.Concat(elements.WhereMax(e => -e.Key).Select(e => e.Name)));
    }

    [Theory]
    [InlineData(7, "0,1,2|3,4,5|6")]
    [InlineData(6, "0,1,2|3,4,5")]
    [InlineData(0, "")]
    public void A_collection_is_divided_into_chunks(int length, string expected)
        => Assert.Equal(expected, string.Join("|", Enumerable.Range(0, length).ToList().Divide(3).Select(c => string.Join(",", c))));

    [Fact]
    public void Integer_sums_wrap_on_overflow()
    {
        // 2147483647 + 1 is one past the int range and must wrap to −2147483648 rather than throw.
        Assert.Equal(int.MinValue, new[] { int.MaxValue, 1 }.SafeIntSum(x => x));
        Assert.Equal(long.MinValue, new[] { long.MaxValue, 1 }.SafeLongSum(x => x));
    }

    [Theory]
    [InlineData("12", "12", true)]
    [InlineData("12", "123", false)]
    [InlineData("12", "21", false)]
    [InlineData("", "", true)]
    public void Sequences_are_equal_only_with_the_same_order_and_length(string a, string b, bool equal) => Assert.Equal(equal, a.IsEqual(b));

    [Fact]
    public void A_unit_enumerator_skips_rejected_units_and_can_be_reused()
    {
        // The units must not equal one another: Contains compares by equality, so equal units
        // would be rejected together.
        var units = new LinkedList<Unit>([BlankUnit.Create(), BlankUnit.Create(), BlankUnit.Create(), BlankUnit.Create()]);
        var rejected = new[] { units.First!.Value, units.Last!.Value };
        // The delegate returns true for the units to skip, here the first and the last.
        var carrier = new Units.UnitEnumerator(units.GetEnumerator(), rejected.Contains).GetEnumerable();
        for (var round = 0; round < 2; round++)
        {
            var visited = new List<Unit>();
            foreach (var unit in carrier)
                visited.Add(unit);
            Assert.Equal(units.Skip(1).Take(2), visited);
        }
    }
}
