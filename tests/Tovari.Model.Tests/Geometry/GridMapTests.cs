/*
 * Checks the arithmetic of a map that stores its cells row by row, so that a position is x + y *
 * width. The 84 × 84 field is created anew for each test, because xUnit makes a new instance of
 * the class per test, so writes in one test can't reach another. Expected values are either
 * written out for chosen cells or worked out with LINQ in a slower but simpler way.
 */
namespace Tovari;

public class GridMapTests
{
    private readonly Map field = new(84, 84);

    [Fact]
    public void Cells_positions_and_blocks_convert_into_each_other()
    {
        // 85 = 1 + 1 * 84, hence column 1 and row 1.
        Assert.Equal("[1, 1]", field.GetXYString(85));
        var cell = field.GetPosFromXY(5, 7);
        Assert.Equal(field.GetPosFromXY(4, 6), field.GetEvenPos(cell));
        // The double-size grid has 42 columns of 2 × 2 blocks: cell (5, 7) lies in block (2, 3),
        // and 2 + 3 * 42 = 128. The way back gives the block's top left cell (4, 6), which is 4 +
        // 6 * 84 = 508.
        Assert.Equal(128, field.GetDoubleSizePos(cell));
        Assert.Equal(508, field.GetNormalSizeFromDouble(128));

        var centre = field.GetFixedPointPositionFromMapPosition(field.GetPosFromXY(3, 2));
        // A map position converts to the middle of its cell, with 256 raw units per cell: 3.5 *
        // 256 = 896 and 2.5 * 256 = 640.
        Assert.Equal((896, 640), (centre.x.GetRaw(), centre.y.GetRaw()));
        for (var pos = 0; pos < 84 * 84; pos++)
        {
            var position = field.GetFixedPointPositionFromMapPosition(pos);
            Assert.Equal(pos, field.GetPosFromFixedPointPosition(position));
            Assert.Equal(field.GetEvenPos(pos), field.GetEvenPosFromFixedPointPosition(position));
        }
    }

    [Theory]
    [InlineData(5, false)]
    [InlineData(6, true)]
    [InlineData(77, true)]
    [InlineData(78, false)]
    public void Cells_near_the_border_are_not_buildable(int coordinate, bool buildable)
    {
        Assert.Equal(buildable, field.IsOnBuildableMap(coordinate, 40));
        Assert.Equal(buildable, field.IsOnBuildableMap(40, coordinate));
    }

    [Fact]
    public void A_position_just_left_of_the_map_is_not_on_it()
    {
        var outside = new VectorFixedPoint2((FixedPoint)(-1), FixedPoint.ZERO);
        // The column must come out as -1. Rounding towards zero would give column 0 and make the
        // position look as if it were on the map.
        Assert.Equal(-1, field.GetXY(outside).t1);
        Assert.False(field.IsFixedPointOnMap(outside));
        Assert.False(field.IsFixedPointOnMap(new VectorFixedPoint2(84, 0)));
    }

    [Fact]
    public void Neighbours_come_column_by_column_and_directions_clockwise()
    {
        // Cell 0 is a corner, so only three neighbours exist: (0, 1), (1, 0) and (1, 1), in this
        // order.
        Assert.Equal([84, 1, 85], field.GetNeighborPos(0, 1));
        var centre = field.GetPosFromXY(10, 10);
        // The second argument is the step width, not a radius: the cells in between, such as (9,
        // 9), are left out.
        Assert.Equal(
            new[] { (8, 8), (8, 10), (8, 12), (10, 8), (10, 12), (12, 8), (12, 10), (12, 12) }.Select(c => field.GetPosFromXY(c.Item1, c.Item2)),
            field.GetNeighborPos(centre, 2));
        Assert.Equal(
            [new(field.GetPosFromXY(10, 8), Direction4.Up), new(field.GetPosFromXY(8, 10), Direction4.Left)],
            field.GetNeighborPos(centre, Direction4.Left | Direction4.Up, 2));
        Assert.Empty(field.GetNeighborPos(0, Direction4.Left | Direction4.Up, 1));
    }

    [Fact]
    public void Searches_for_nearest_and_furthest_cells_return_the_first_of_equals()
    {
        var random = new Random(4);
        for (var round = 0; round < 200; round++)
        {
            int[] cells = [.. Enumerable.Range(0, random.Next(1, 20)).Select(_ => random.Next(7056))];
            var pairs = cells.Select(field.GetXY).ToList();
            var centre = random.Next(7056);
            var distances = cells.Select(cell => field.GetSqrDistance(centre, cell)).ToList();
            // IndexOf returns the first match, so among equally distant cells the lowest index is
            // expected.
            Assert.Equal(distances.IndexOf(distances.Min()), field.GetClosestIndex(centre, cells));
            Assert.Equal(distances.IndexOf(distances.Min()), field.GetClosestIndex(centre, pairs));
            Assert.Equal(distances.IndexOf(distances.Max()), field.GetFurthestIndex(centre, pairs));
        }
    }

    [Fact]
    public void Map_change_handlers_are_called_only_for_single_writes()
    {
        var changes = new List<(int, short, short)>();
        // Reads the cell again instead of using the passed value, which proves that handlers run
        // after the write.
        void RecordChange(int position, short before, short now) => changes.Add((position, before, field[position]));
        field.MapChangeObservers += RecordChange;
        field.Put(3, 7);
        field[new VectorInt2(3, 0)] = 7;
        field.Clear();
        field.MapChangeObservers -= RecordChange;
        field[3] = 1;

        // Writing 7 over 7 is reported too. Clear and the write after unsubscribing leave no
        // entry.
        Assert.Equal([(3, 0, 7), (3, 7, 7)], changes);
    }

    [Fact]
    public void A_dump_lists_the_cells_row_by_row()
    {
        var file = Path.GetTempFileName();
        new Map([0, 1, 12, 2], 2, 2).Dump(file);
        Assert.Equal([" 0, 1,", "12, 2,"], File.ReadAllLines(file));
        File.Delete(file);
    }

    [Fact]
    public void The_initial_map_contains_all_buildings_of_a_new_player()
    {
        Assert.Equal(Map.INITIAL_DATA_WIDTH * Map.INITIAL_DATA_HEIGHT, Map.InitialData.Length);
        var counts = Map.InitialData.Where(code => code != 0).GroupBy(code => code).ToDictionary(group => group.Key, group => group.Count());
        // Each building takes up one non-zero cell: the 48 counted in the next line plus the ten
        // listed below.
        Assert.Equal(58, counts.Values.Sum());
        Assert.Equal((16, 10, 10, 10, 2), (counts[100], counts[101700], counts[201700], counts[301700], counts[401700]));

        var buildings = new[]
        {
            (600, 20, 23), (1000, 20, 20), (1100, 15, 25), (1200, 23, 25), (1400, 26, 20), (1600, 23, 19), (2000, 20, 17),
            (101000, 15, 20), (101200, 23, 22), (201200, 19, 26),
        };
        Assert.All(buildings, b => Assert.Equal(b.Item1, Map.InitialData[b.Item2 + b.Item3 * Map.INITIAL_DATA_WIDTH]));
    }
}
