/*
 * Pins the exact results of the fixed-point and integer vectors, including their rounding, so that
 * any change in the arithmetic is noticed. Raw values count 1/256 units: 256 is 1 and 384 is 1.5.
 * Tests that depend on single raw steps build their vectors with CreateFromRawValues, while the
 * others pass whole units to the constructors.
 */
namespace Tovari;

public class VectorTests
{
    /// <summary>
    /// The first row is the vector (3, 4) with length 5, or 1280 raw. Its exact unit vector would
    /// be (153.6, 204.8) raw, but (153, 205) is expected, so neither plain rounding nor truncation
    /// reproduces these values. The zero vector has length 0 and gets the x axis as its direction.
    /// </summary>
    [Theory]
    [InlineData(768, 1024, 153, 205, 1280)]
    [InlineData(-768, -1024, -153, -205, 1280)]
    [InlineData(256, 256, 181, 181, 362)]
    [InlineData(1, 1, 181, 181, 1)]
    [InlineData(3, -1, 243, -81, 2)]
    [InlineData(0, 0, 256, 0, 0)]
    [InlineData(0, -512, 0, -256, 512)]
    public void Normalising_gives_the_fixed_unit_vector_and_the_length(int x, int y, int unitX, int unitY, int length)
    {
        var vector = CreateFromRawValues(x, y);
        Assert.Equal(CreateFromRawValues(unitX, unitY), vector.Normalized);
        // NormalizeAndGetMagnitude returns the old length and overwrites the vector with its unit
        // vector, which the next assertion checks. Normalized leaves the vector unchanged and has
        // to be read first.
        Assert.Equal(length, vector.NormalizeAndGetMagnitude().GetRaw());
        Assert.Equal(CreateFromRawValues(unitX, unitY), vector);
    }

    [Fact]
    public void Every_slope_has_its_fixed_unit_vector()
    {
        // A hash of the unit vectors of all 257 slopes. The expected value was calculated separately, from the rounded sines and cosines and the
        // exceptions in UnitVectors.
        uint hash = 0;
        // The slopes run from 0 to 45 degrees. As y stays below 257, x * 257 + y is different for
        // each unit vector, and the factor 31 makes the hash depend on the order. Overflow simply
        // wraps around.
        for (var slope = 0; slope <= 256; slope++)
        {
            var unit = CreateFromRawValues(256, slope).Normalized;
            hash = hash * 31 + (uint)(unit.x.GetRaw() * 257 + unit.y.GetRaw());
        }
        Assert.Equal(3067903542, hash);
    }

    [Fact]
    public void Vector_lengths_have_their_fixed_values()
    {
        Assert.Equal(1280, new VectorFixedPoint2(3, 4).Magnitude.GetRaw());
        Assert.Equal(1280, new VectorFixedPoint3(3, 4, 0).Magnitude.GetRaw());
        Assert.Equal(23, new VectorFixedPoint3(0, 0, 1).Magnitude.GetRaw());
        Assert.Equal(new VectorFixedPoint3(1, 0, 0), VectorFixedPoint3.ZERO.Normalized);
        Assert.Equal(5, new VectorInt2(3, -4).Magnitude);
    }

    [Fact]
    public void Summon_positions_can_be_encoded_in_32_bits()
    {
        // The raw x is in the lower 16 bits and the raw y in the upper 16: 512 * 65536 + 256 =
        // 33554688. Raw values from 0 to 65535 therefore survive the round trip.
        Assert.Equal(33554688u, new VectorFixedPoint2(1, 2).EncodeToInt());
        foreach (var position in new[] { CreateFromRawValues(0, 0), CreateFromRawValues(65535, 65535), CreateFromRawValues(1, 65535), CreateFromRawValues(40000, 7) })
            Assert.Equal(position, VectorFixedPoint2.FromEncodedInt(position.EncodeToInt()));
    }

    [Fact]
    public void Quick_distance_comparisons_decide_only_clear_cases()
    {
        // An order vector contains the absolute values of both components, the larger one first.
        Assert.Equal(new VectorFixedPoint2(3, 2), new VectorFixedPoint2(-3, 2).GetOrderVector());
        Assert.Equal(new VectorFixedPoint2(5, 1), new VectorFixedPoint2(1, -5).GetOrderVector());
        // The result is -1 if the first vector is clearly longer, 1 if it is clearly shorter, and
        // 0 if the quick comparison can't decide.
        Assert.Equal(-1, VectorFixedPoint2.LooseOrderVectorDistanceComparison(new(5, 1), new(2, 2)));
        Assert.Equal(1, VectorFixedPoint2.LooseOrderVectorDistanceComparison(new(2, 1), new(4, 0)));
        Assert.Equal(0, VectorFixedPoint2.LooseOrderVectorDistanceComparison(new(3, 1), new(3, 1)));
        // The first argument is the reference point. (2, 1) is 1 away from it and (1, 4) is 3
        // away, so the result is positive when the closer one comes first and negative when it
        // comes second.
        Assert.True(VectorFixedPoint2.GetClosestToPoint(new(1, 1), new(2, 1), new(1, 4)) > 0);
        Assert.Equal(-1, VectorFixedPoint2.GetClosestToPoint2(new(1, 1), new(1, 4), new(2, 1)));

        // The limit is passed as a raw distance and as its square: 512 * 512 = 262144. The output
        // is the squared raw distance, here 256² + 256² = 131072, or int.MaxValue if the point is
        // too far away.
        Assert.True(new VectorFixedPoint2(1, 1).IsWithinDistanceFast(512, 262144, out var near));
        Assert.Equal(131072, near);
        Assert.False(new VectorFixedPoint2(3, 0).IsWithinDistanceFast(512, 262144, out var far));
        Assert.Equal(int.MaxValue, far);
    }

    [Fact]
    public void Rotations_can_be_undone()
    {
        var right = new VectorFixedPoint2(1, 0);
        var up = new VectorFixedPoint2(0, 1);
        Assert.Equal(up, right.Rotate(FixedPoint.HALF_PI));
        Assert.Equal(right, up.UndoRotation(up));
        // Angle 0 of GetUnitVector points along the y axis, not along the x axis.
        Assert.Equal(up, VectorFixedPoint2.GetUnitVector(0));
    }

    [Fact]
    public void Cell_indexes_count_row_by_row()
    {
        var size = new VectorInt2(3, 2);
        // All() must return the cells in the order of their indexes. The next assertion relies on
        // this order to check that FromInt reverses ToInt.
        Assert.Equal(Enumerable.Range(0, 6), size.All().Select(cell => cell.ToInt(size)));
        Assert.Equal(size.All(), Enumerable.Range(0, 6).Select(index => VectorInt2.FromInt(index, size)));
        Assert.False(new VectorInt2(3, 0).IsWithin(size));
        Assert.Equal(-16776961, new VectorInt2(0, 0).GetHashCode());
    }

    [Fact]
    public void ToString_includes_raw_values_but_ToShortString_does_not()
    {
        Assert.Equal("(384(1.5),256(1))", CreateFromRawValues(384, 256).ToString());
        Assert.Equal("(1.5,1)", CreateFromRawValues(384, 256).ToShortString());
        Assert.Equal("(3,4)", new VectorInt2(3, 4).ToString());
    }

    /// <summary>
    /// The cast to FixedPoint takes the number as a raw value, whereas the constructor with plain
    /// integers takes whole units, so 1 becomes 256 there.
    /// </summary>
    private static VectorFixedPoint2 CreateFromRawValues(int x, int y) => new((FixedPoint)x, (FixedPoint)y);
}
