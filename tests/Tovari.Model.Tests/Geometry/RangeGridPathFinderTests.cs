/*
 * Checks path finders whose goals are the cells from which a target is in range. Most tests change
 * the field first, then report the change to the finder, and compare it with one built from the
 * changed field. The version shows which kind of update took place: one step for adjusting
 * existing costs, more when a target disappears. PathField supplies the buildings; Tower derives
 * from House, so a search for houses finds towers too.
 */
namespace Tovari;

public class RangeGridPathFinderTests
{
    [Theory]
    [InlineData(1, 0, false)]
    [InlineData(6, 2, false)]
    [InlineData(3, 0, true)]
    public void Removing_a_target_gives_the_same_paths_as_a_new_path_finder(int range, int minRange, bool jumpWalls)
    {
        for (var seed = 0; seed < 4; seed++)
        {
            var field = PathField.CreateRandom(seed, 20, 60);
            var finder = new RangeGridPathFinder(field, range, minRange, typeof(PathField.Tower), jumpWalls);
            var random = new Random(seed);
            for (var round = 0; round < 4; round++)
            {
                var walls = field.GetAlivedMapElementsByType(typeof(Wall)).ToArray();
                var towers = field.GetAlivedMapElementsByType(typeof(PathField.Tower)).ToArray();
                var version = finder.Version;
                // Removes up to two walls and a tower in one update. The random wall may be the
                // first one again, which is why Destroy filters out duplicates.
                Destroy(field, finder, walls[random.Next(walls.Length)], walls[0], towers[random.Next(towers.Length)]);

                Assert.True(finder.Version > version + 1);
                AssertSamePaths(new RangeGridPathFinder(field, range, minRange, typeof(PathField.Tower), jumpWalls), finder);
            }
        }
    }

    [Fact]
    public void A_temporarily_targeted_wall_is_no_goal_after_an_update()
    {
        var field = new PathField();
        PathField.Tower near = new(), far = new();
        field.Place(near, 20, 20);
        field.Place(far, 60, 60);
        var wall = new PathField.Fence();
        field.Place(wall, 40, 40);
        var finder = new RangeGridPathFinder(field, 4, 0, typeof(PathField.Tower), false);
        // Makes the wall a target in the footprints only, without adding it to the field's
        // targets.
        finder.FieldFootPrints.AddMapElement(wall);
        Destroy(field, finder, near);
        // A goal cell returns itself as its next step. Cell (38, 38) is within range 4 of the wall
        // but far from the remaining tower, so it would do so only if the wall still counted.
        Assert.NotEqual(At(38, 38), finder.GetPath(At(38, 38)));
    }

    [Fact]
    public void Removing_a_non_target_building_only_updates_the_existing_costs()
    {
        for (var seed = 0; seed < 8; seed++)
        {
            var field = PathField.CreateRandom(seed, 20, 60);
            var finder = new RangeGridPathFinder(field, 4, 0, typeof(PathField.Tower), false);
            // The search for houses also returns towers, which are the finder's targets and must
            // be left out here.
            var house = field.GetAlivedMapElementsByType(typeof(PathField.House)).First(element => element is not PathField.Tower);
            var version = finder.Version;
            Destroy(field, finder, house);

            Assert.Equal(version + 1, finder.Version);
            AssertSamePaths(new RangeGridPathFinder(field, 4, 0, typeof(PathField.Tower), false), finder);
        }
    }

    [Fact]
    public void A_wall_opened_by_a_spell_is_passable_until_it_closes()
    {
        var field = new PathField();
        field.Place(new PathField.Tower(), 40, 40);
        // 42 fences of 2 × 2 cells fill columns 30 and 31 from top to bottom, so each path from
        // the left has to cross the line.
        for (var y = 0; y < 84; y += 2)
            field.Place(new PathField.Fence(), 30, y);
        var finder = new RangeGridPathFinder(field, 1, 0, typeof(PathField.Tower), false);
        var before = finder.GetCost(At(20, 42));
        // Fences come in the order of placement, so index 21 is the one at row 21 * 2 = 42, level
        // with the cell being measured.
        var wall = (PathField.Fence)field.GetAlivedMapElementsByType(typeof(Wall)).ElementAt(21);

        wall.SetJumpability(true);
        // The field's data must change before the finder is told, since the finder calculates from
        // it. Closing the wall below follows the same order.
        field.DestroyBuildingLogic([wall]);
        finder.RemoveMapElement(CreateList(wall));
        Assert.Equal(before - 22, finder.GetCost(At(20, 42)));

        wall.SetJumpability(false);
        field.PutMapElementRoomData(wall);
        finder.AddMapElement([wall]);
        Assert.Equal(before, finder.GetCost(At(20, 42)));
    }

    [Fact]
    public void Paths_lead_to_a_target_added_during_the_battle()
    {
        var field = PathField.CreateRandom(3, 1, 0);
        var finder = new RangeGridPathFinder(field, 2, 0, typeof(PathField.House), false);
        // The only building can't overlap both places, so one of them is always free.
        var (x, y) = field.IsFree(10, 10, 10) ? (12, 12) : (60, 60);
        var house = field.Place(new PathField.House(), x, y);
        finder.AddMapElement([house]);

        // The start lies five diagonal steps from the house's top left cell.
        Assert.Equal(At(x, y), finder.GetDestination(At(x - 5, y - 5), null));
        Assert.Same(house, finder.GetNearestMapElementInRange(At(x, y)));
        Assert.True(finder.FieldFootPrints.IsReachable(0, house));
        finder.FieldFootPrints.RemoveMapElement(CreateList(house));
        Assert.False(finder.FieldFootPrints.IsReachable(0, house));
    }

    [Fact]
    public void The_nearest_target_in_range_is_found_from_every_cell()
    {
        var field = PathField.CreateRandom(5, 25, 20);
        var finder = new RangeGridPathFinder(field, 9, 3, typeof(PathField.House), false);
        for (var pos = 0; pos < 7056; pos++)
        {
            var inRange = finder.GetInRangeMapElements(pos) ?? [];
            // The minimum range 3 excludes everything within radius 2, hence squared distances
            // above 2 * 2 = 4 and up to 9 * 9 = 81. Cells inside walls have no targets at all.
            var expected = field.GetAlivedMapElementsByType(typeof(PathField.House))
                .Where(house => !field.IsWall(pos) && house.GetFootPrintPositions().Exists(cell => field.Map.GetSqrDistance(cell, pos) is > 4 and <= 81));
            Assert.Equal(expected, inRange);
            var centre = field.Map.GetFixedPointPositionFromMapPosition(pos);
            // MinBy keeps the first of equals, so reversing the list makes the last target win a
            // tie. For an empty list it returns null, which the finder must return too.
            Assert.Equal(
                inRange.Reverse<MapElement>().MinBy(house => (centre - house.GetCenterPosition()).SqrMagnitude.GetRaw()),
                finder.GetNearestMapElementInRange(pos));
        }
    }

    [Fact]
    public void A_path_finder_can_be_derived_from_one_with_fewer_targets()
    {
        var field = PathField.CreateRandom(6, 20, 40);
        var towers = new RangeGridPathFinder(field, 1, 0, typeof(PathField.Tower), false);
        // Works because each tower is also a house: the new targets include the old ones, and
        // costs only have to be extended.
        var houses = new RangeGridPathFinder(towers, 1, 0, typeof(PathField.House));
        AssertSamePaths(new RangeGridPathFinder(field, 1, 0, typeof(PathField.House), false), houses);
    }

    private static void Destroy(PathField field, RangeGridPathFinder finder, params MapElement[] elements)
    {
        // All elements are destroyed before the finder hears of any, so it updates once, from the
        // final state of the field.
        foreach (var element in elements.Distinct())
            field.Destroy(element);
        finder.RemoveMapElement(CreateList([.. elements.Distinct()]));
    }

    private static ClearableList<MapElement> CreateList(params MapElement[] elements)
    {
        var list = new ClearableList<MapElement>();
        list.AddRange(elements);
        return list;
    }

    private static void AssertSamePaths(RangeGridPathFinder expected, RangeGridPathFinder finder)
    {
        // All 84 × 84 cells of the field.
        for (var pos = 0; pos < 7056; pos++)
        {
            // Compares before building the message, which would otherwise be formatted for each of
            // the 7056 cells.
            if (expected.GetCost(pos) != finder.GetCost(pos) || expected.GetPath(pos) != finder.GetPath(pos))
                Assert.Fail($"Cell {pos}: expected the cost {expected.GetCost(pos)} and the next cell {expected.GetPath(pos)}, but got {finder.GetCost(pos)} and {finder.GetPath(pos)}");
            // Compared as sets, because updates may leave the targets in another order. Null
            // counts as no target.
            Assert.Equal((expected.GetInRangeMapElements(pos) ?? []).ToHashSet(), (finder.GetInRangeMapElements(pos) ?? []).ToHashSet());
        }
    }

    private static int At(int x, int y) => x + y * PathField.SIZE;
}
