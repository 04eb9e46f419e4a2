/*
 * Tests how FormationHelper places the units of a card: the offsets of the triangle, rows across
 * the direction of movement, and the adjustment of positions to obstacles and the edge of the
 * field. The tests measure from a shared leader position in cell (20, 20). xUnit creates a new
 * instance for each test case, so fences placed in one case don't remain in the field of another.
 */
namespace Tovari;

public class FormationTests
{
    private static readonly VectorFixedPoint2 leader = new VectorFixedPoint2(20, 20) + VectorFixedPoint2.HALF;

    private readonly PathField field = new();

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(1, 320, -528)]
    [InlineData(2, -320, -528)]
    [InlineData(3, 0, -520)]
    [InlineData(4, 725, -1065)]
    [InlineData(6, 362, -1055)]
    [InlineData(8, 0, -1040)]
    [InlineData(275, -4392, -9200)]
    public void The_triangle_widens_toward_its_back(int i, int x, int y) =>
        Assert.Equal((x, y), (FormationHelper.Triangle.X[i], FormationHelper.Triangle.Y[i]));

    /// <summary>
    /// The direction is positive x, so a row extends along y and the next row follows at x = -2.
    /// Three per line leave the leader's place in the middle; four per line have no middle, so they
    /// stand at y = -3, -1, 1 and 3.
    /// </summary>
    [Theory]
    [InlineData(3, "0,0 0,-2 0,2 -2,0 -2,-2")]
    [InlineData(4, "0,-1 0,1 0,-3 0,3 -2,-1")]
    public void Units_line_up_in_rows_across_their_direction(int perLine, string offsets)
    {
        var type = SampleCardType.Create(1, unitTotalCount: 5, unitCountPerLine: perLine);
        var positions = FormationHelper.GetFormationFixedPositions(type, field, leader, leader + new VectorFixedPoint2(9, 0), FormationAdjustType.OnMap);
        Assert.Equal(offsets, string.Join(' ', positions.Select(position => $"{(position - leader).x.ToInt()},{(position - leader).y.ToInt()}")));
    }

    [Theory]
    [InlineData(30, 20)]
    [InlineData(20, 3)]
    [InlineData(7, 31)]
    public void A_position_with_a_free_path_is_not_adjusted(int x, int y)
    {
        var place = FormationHelper.AdjustOnMap(field, new(x, y));
        var found = FormationHelper.AdjustPosition(field, leader, place, FormationAdjustType.Walkable) - place;
        // Tolerates a rounding difference of one raw unit, 1/256 of a cell.
        Assert.InRange(Math.Max(Math.Abs(found.x.GetRaw()), Math.Abs(found.y.GetRaw())), 0, 1);
    }

    [Fact]
    public void A_wall_stops_a_unit_at_the_border_of_the_last_free_cell()
    {
        for (var y = 10; y < 40; y += 2)
            field.Place(new PathField.Fence(), 26, y);
        var found = FormationHelper.AdjustPosition(field, leader, leader + new VectorFixedPoint2(12, 4), FormationAdjustType.Walkable);
        // The border x = 26 is 6656 in raw units, so 6654 and 6655 are accepted: just before the
        // fence, not on it.
        Assert.InRange(found.x.GetRaw(), (26 << 8) - 2, (26 << 8) - 1);
    }

    [Fact]
    public void Units_that_start_outside_appear_when_they_reach_the_field()
    {
        var queue = new PriorityQueue<int, Pair<VectorFixedPoint2[], int>>();
        // Raw -896 is x = -3.5. At 0.5 per frame, a unit needs 8 frames to reach x = 0.5, so it is
        // due in frame 100 + 8 = 108.
        var start = new VectorFixedPoint2(FixedPoint.CreateFromRaw(-896), FixedPoint.Create(40));
        FormationHelper.GetTriangleFormationFixedPositionsDelayed(
            field, start, new(FixedPoint.HALF, FixedPoint.ZERO), queue, 100, 1, FormationAdjustType.None, false, 64);
        var (frame, (positions, row)) = queue.Dequeue();
        Assert.Equal((108, FixedPoint.HALF, 0), (frame, positions[0].x, row));
    }
}
