/*
 * Checks the masks of cell offsets that lie within a range and outside a minimum range, against a
 * plain distance formula. The order of the offsets is tested separately, as sets ignore it.
 */
namespace Tovari;

public class RangeMatrixTests
{
    [Fact]
    public void Range_masks_contain_exactly_the_cells_within_the_ring()
    {
        for (var min = 0; min <= 12; min++)
        {
            for (var max = min; max <= 31; max++)
            {
                // A minimum of 0 needs its own case: radius -1 squared is 1, which would wrongly
                // cut out the centre.
                var expected = from x in Enumerable.Range(-max, 2 * max + 1)
                               from y in Enumerable.Range(-max, 2 * max + 1)
                               where IsWithin(x, y, max) && (min == 0 || !IsWithin(x, y, min - 1))
                               select new VectorInt2(x, y);
                var mask = RangeMatrix.Get(min, max);
                Assert.True(mask.GetInRangeXYsSet().SetEquals(expected));
                Assert.Equal(mask.GetInRangeXYsSet().Count, mask.GetInRangeXYsArray().Length);
            }
        }

        // Radius 1 is a full 3 × 3 square; the circle formula would omit its four corners.
        static bool IsWithin(int x, int y, int radius) =>
            radius == 1 ? Math.Abs(x) <= 1 && Math.Abs(y) <= 1 : x * x + y * y <= radius * radius;
    }

    [Fact]
    public void Range_offsets_have_a_fixed_order()
    {
        Assert.Equal("(0,0) (0,1) (0,-1) (1,0) (-1,0) (1,1) (-1,1) (1,-1) (-1,-1)", string.Join(' ', RangeMatrix.Get(1).GetInRangeXYsArray()));
        Assert.Equal("(0,2) (0,-2) (2,0) (-2,0)", string.Join(' ', RangeMatrix.Get(2, 2).GetInRangeXYsArray()));
        Assert.Equal("(0,0) (-1,0) (0,-1) (-1,-1)", string.Join(' ', RangeMatrix.Get(0).GetDoubleSizeInRangeXYsArray()));
        // A unit of 2 × 2 cells with range 1 reaches offsets from -2 to 1 on both axes, 16 in all.
        Assert.True(RangeMatrix.Get(1).GetDoubleSizeInRangeXYsSet().SetEquals(new VectorInt2(4, 4).All().Select(cell => cell - new VectorInt2(2, 2))));
    }

    [Fact]
    public void Equal_ranges_share_the_same_mask()
    {
        // Same compares references: callers share one mask per pair of ranges.
        Assert.Same(RangeMatrix.Get(70), RangeMatrix.Get(0, 70));
        Assert.Same(RangeMatrix.Get(41, 71), RangeMatrix.Get(new RangeCondition { RangeMin = 41, RangeMax = 71 }));
        Assert.Throws<IndexOutOfRangeException>(() => RangeMatrix.Get(84));
        Assert.Equal([false, true], new[] { 30, 31 }.Select(range => new RangeCondition { RangeMax = range }.IsGlobal));
    }
}
