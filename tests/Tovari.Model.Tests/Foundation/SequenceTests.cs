namespace Tovari;

public class SequenceTests
{
    /// <summary>The letters are the positions of the returned elements (a is the first). Some results look wrong, such as d for 5533, but battles depend on them.</summary>
    [Theory]
    [InlineData("5533", "d")]
    [InlineData("553", "c")]
    [InlineData("533", "bc")]
    [InlineData("353", "ac")]
    [InlineData("444", "abc")]
    [InlineData("55333", "de")]
    [InlineData("7", "a")]
    [InlineData("", "")]
    public void The_least_keys_come_back_in_the_order_that_targets_rely_on(string keys, string expected)
    {
        var elements = keys.Select((key, i) => (Name: (char)('a' + i), Key: key - '0')).ToList();
        Assert.Equal(expected, string.Concat(elements.WhereMin(e => e.Key).Select(e => e.Name)));
        Assert.Equal(expected, string.Concat(elements.WhereMax(e => -e.Key).Select(e => e.Name)));
    }

    [Theory]
    [InlineData(7, "0,1,2|3,4,5|6")]
    [InlineData(6, "0,1,2|3,4,5")]
    [InlineData(0, "")]
    public void A_collection_falls_into_chunks(int length, string expected)
        => Assert.Equal(expected, string.Join("|", Enumerable.Range(0, length).ToList().Divide(3).Select(c => string.Join(",", c))));

    [Fact]
    public void Sums_wrap()
    {
        Assert.Equal(int.MinValue, new[] { int.MaxValue, 1 }.SafeIntSum(x => x));
        Assert.Equal(long.MinValue, new[] { long.MaxValue, 1 }.SafeLongSum(x => x));
    }

    [Theory]
    [InlineData("12", "12", true)]
    [InlineData("12", "123", false)]
    [InlineData("12", "21", false)]
    [InlineData("", "", true)]
    public void Sequences_are_equal_in_order_and_length(string a, string b, bool equal) => Assert.Equal(equal, a.IsEqual(b));

    [Fact]
    public void A_loop_over_units_passes_over_the_rejected_and_can_be_repeated()
    {
        var units = new LinkedList<Unit>([BlankUnit.Create(), BlankUnit.Create(), BlankUnit.Create(), BlankUnit.Create()]);
        var rejected = new[] { units.First!.Value, units.Last!.Value };
        var carrier = new Units.UnitEnumerator(units.GetEnumerator(), rejected.Contains).GetEnumerable();
        for (var round = 0; round < 2; round++)
        {
            var met = new List<Unit>();
            foreach (var unit in carrier)
                met.Add(unit);
            Assert.Equal(units.Skip(1).Take(2), met);
        }
    }
}
