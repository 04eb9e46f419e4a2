/*
 * Checks how elements occupy the cells of a field: which cells they cover, which ones block
 * walking, and where something else may be placed or moved. Create puts an element on an exact
 * cell without looking for free space, so tests can produce overlaps on purpose. The field keeps
 * several views of the same elements, namely the type map, the placement values and the walk
 * costs, and these have to stay in step when an element moves. The last tests cover object ids,
 * the joints of walls and the conversion of angles.
 */
namespace Tovari;

[Collection("Masters")]
public class FieldGridTests
{
    private readonly Field field = new();

    /// <summary>
    /// The masters have to be loaded before a test creates its first element.
    /// </summary>
    public FieldGridTests() => SampleBuildings.Load();

    [Fact]
    public void A_building_blocks_its_cells_until_it_is_moved()
    {
        var cannon = Create(MapType.Cannon, 10, 10);
        Assert.All(cannon.GetPositions(), pos => Assert.Same(cannon, field.GetMapElement(pos)));
        // The type is stored in a single cell of the map, although the cannon is found through all
        // of its cells.
        Assert.Equal([(short)MapType.Cannon], field.Map.GetData().Where(type => type != 0));
        // A cannon covers 6 x 6 = 36 cells. The inner 4 x 4 = 16 block walking, and the ring of 20
        // around them stays walkable.
        Assert.Equal((16, 20), (cannon.GetFootPrintPositions().Count, cannon.GetPositions().Count - 16));
        // The cannon covers 10 to 15 in both directions, and its placement values reach two cells
        // farther, from 8 to 17.
        Assert.Equal([0, 1, 1, 0], new[] { (7, 8), (8, 8), (17, 17), (18, 17) }.Select(cell => field.GetPlacementValue(cell.Item1, cell.Item2)));
        Assert.Equal((true, false), (field.IsWalkable(At(10, 10)), field.IsWalkable(At(11, 11))));

        cannon.Move(new VectorFixedPoint2(30, 30));
        // The old cells must be released by the move. The centre is 3 cells from the new position,
        // and the blocked cells run from 31 to 34, which gives the nearest and the furthest cell
        // below.
        Assert.Equal((0, At(33, 33)), (field.GetPlacementValue(12, 12), cannon.GetCenterPositionInt()));
        Assert.Equal(cannon.GetFootPrintPositions(), field.WalkCostMap.Find(WalkCost.BLOCKED));
        Assert.Equal(At(31, 31), cannon.GetNearestMapPosition(At(0, 0)));
        Assert.Equal(At(34, 34), cannon.GetFurthestMapPosition(At(0, 0)));
    }

    [Fact]
    public void The_first_of_two_overlapping_elements_keeps_its_place()
    {
        var first = Create(MapType.Cannon, 10, 10);
        var second = Create(MapType.Mortar, 14, 10);
        // Overlaps are recorded by sequence number, so the element needs one before
        // UnDestroyEverything looks for them.
        second.SetSequenceId(field);
        field.UnDestroyEverything();
        Assert.Equal([second.FieldSequenceId], field.OverlapElementIds);
        // This cell belongs to both elements, and the one created first keeps it until
        // FixBrokenData separates them.
        Assert.Same(first, field.GetMapElement(At(14, 10)));
        Assert.True(field.FixBrokenData());
        Assert.False(first.GetPositions().Intersect(second.GetPositions()).Any());
    }

    [Fact]
    public void Elements_that_move_together_may_swap_places()
    {
        var (a, b) = (Create(MapType.Cannon, 10, 10), Create(MapType.Mortar, 20, 10));
        // The cells of the elements being moved count as free, which makes the swap possible.
        // Moving only one of them onto the other fails.
        Assert.True(field.IsPositionAvailable([a, b], [b.MapPosition, a.MapPosition]));
        Assert.False(field.IsPositionAvailable([a], [b.MapPosition]));
        // Two 6 cells wide buildings can't stand 4 cells apart, so the new places are also checked
        // against each other. The next position is refused although no other element is there, as
        // it is too near the edge.
        Assert.False(field.IsPositionAvailable([a, b], [At(30, 30), At(34, 30)]));
        Assert.False(field.IsPositionAvailable([a], [At(4, 10)]));
    }

    [Fact]
    public void Free_places_are_searched_in_a_fixed_order()
    {
        Create(MapType.Wall, 10, 6);
        (int, int)[] taken = [.. Enumerable.Range(0, 4).Select(_ => Take())];
        // The first wall covers the starting cell 11, 7. The search then yields the place below,
        // right and left of it, and next the one two cells farther down. Players' layouts stay
        // reproducible only if this order is kept.
        Assert.Equal([(10, 8), (12, 6), (8, 6), (10, 10)], taken);

        (int, int) Take()
        {
            var pos = field.FindEmptySpace(2, 2, At(11, 7), field.CheckEmptySpace);
            var cell = field.Map.GetXY(pos);
            Create(MapType.Wall, cell.t1, cell.t2);
            return (cell.t1, cell.t2);
        }
    }

    [Theory]
    [InlineData(MapType.Cannon, BuildingState.Normal, 16)]
    [InlineData(MapType.Cannon, BuildingState.Upgrading, 25)]
    [InlineData(MapType.Cannon, BuildingState.UnderConstruction, 25)]
    [InlineData(MapType.BuildersHut, BuildingState.UnderConstruction, 16)]
    [InlineData(MapType.TrapBall, BuildingState.Normal, 0)]
    public void Construction_fences_make_buildings_block_more_cells(MapType type, BuildingState state, int body)
    {
        // A cannon blocks 4 x 4 cells normally and 5 x 5 while it is built or upgraded. A
        // builder's hut under construction stays at 16, and a trap blocks nothing.
        var element = Create(type, 10, 10);
        element.ForceChangeState(state);
        Assert.Equal(body, element.GetFootPrintPositions().Count);
    }

    [Fact]
    public void Surrounding_cells_lie_around_a_building_but_on_a_trap()
    {
        var around = Create(MapType.Cannon, 10, 10).GetAroundFootPrintPositions();
        Assert.Equal([At(10, 10), At(11, 10), At(12, 10), At(10, 11)], around.Keys.Take(4));
        // The values match the number of blocked cells that touch the surrounding cell, diagonals
        // included: 1 at the corner 10, 10, which touches only 11, 11, and 3 at 12, 10.
        Assert.Equal([1, 2, 3, 2], around.Values.Take(4));
        Assert.Equal(20, around.Count);
        Assert.Equal([1, 1, 1, 1], Create(MapType.TrapBall, 20, 20).GetAroundFootPrintPositions().Values);
    }

    [Fact]
    public void Object_ids_are_numbered_separately_for_each_kind_of_element()
    {
        Assert.Equal(
            [1, 6001, 3001, 20001, 2],
            new[] { MapType.Cannon, MapType.Wall, MapType.TrapBall, MapType.Obstacle, MapType.Mortar }.Select((type, i) =>
                field.CreateMapElement(At(10, 10 + 8 * i), type, type == MapType.Obstacle ? 1 : 0, 0)!.ObjectId));
    }

    [Fact]
    public void Walls_join_their_neighbours()
    {
        Wall[] walls = [.. new[] { (10, 10), (12, 10), (10, 12) }.Select(cell => (Wall)Create(MapType.Wall, cell.Item1, cell.Item2))];
        // The first wall has neighbours to the right and below. Assert.Same requires WallType.Get
        // to return one shared object per combination of directions.
        Assert.Same(WallType.Get(Direction4.Right | Direction4.Down), walls[0].WallType);
        Assert.Equal([3, 0, 0], walls.Select(wall => wall.GetDisplayClass()));
        walls[0].InitializeBattleContext();
        // The result tells whether the call changed the state. Two calls with true need two with
        // false before the wall stops being jumpable, and one more false has no effect.
        Assert.Equal([true, false, false, true, false], new[] { true, true, false, false, false }.Select(walls[0].SetJumpability));
    }

    [Fact]
    public void Angles_are_converted_to_sixteen_directions()
    {
        Assert.All(Enumerable.Range(0, 16), n => Assert.Equal(n, MapElement.GetDirectionNumber(MapElement.GetAngleFromNumber(n))));
        // A raw angle of 402 is 4 of the 16 directions away from 0, so a quarter turn. Half a
        // turn, 804, gives direction 0 with either sign, and -855 is beyond the accepted range and
        // gives -1.
        int[] angles = [0, 402, -804, 804, -855];
        Assert.Equal([8, 12, 0, 0, -1], angles.Select(raw => MapElement.GetDirectionNumber(FixedPoint.CreateFromRaw(raw))));
    }

    private MapElement Create(MapType type, int x, int y) => field.CreateMapElement(At(x, y), type, 0, 0)!;

    private int At(int x, int y) => field.Map.GetPosFromXY(x, y);
}
