/*
 * Checks that ReachableMap labels the cells of a PathField by connected region and keeps the
 * labels right while walls are destroyed, moved or swapped. Label 0 marks blocked cells, and two
 * open cells are reachable from each other if they share a label. A map built on a field follows
 * later destructions in that field until its own Destroy is called, whereas moves in build mode
 * are reported to it by the caller. The tests compare an updated map with fixed expectations or
 * with a new map of the same field.
 */
namespace Tovari;

public class ReachableMapTests
{
    [Fact]
    public void An_empty_field_is_one_region()
    {
        // The count list is indexed by label: no cell is blocked, and all 7056 cells have label 1.
        // ReachableCount is 2 because it includes label 0.
        var reachable = new ReachableMap(new PathField());
        Assert.Equal([0, 7056], reachable.GetCountList());
        Assert.Equal(2, reachable.ReachableCount);
    }

    [Fact]
    public void Destroying_a_wall_connects_an_enclosed_area_to_the_outside()
    {
        var field = new PathField();
        // Five walls per side cover cells 20 to 29 in both directions, so the enclosed area is 22
        // to 27 and contains (24, 24). The wall at (20, 24) lies between that area and the
        // outside.
        var walls = BuildWallSquare(field, 20, 20, 5);
        var reachable = new ReachableMap(field);
        var (inside, outside, wall) = (At(24, 24), At(2, 2), At(20, 24));
        Assert.False(reachable.IsReachable(inside, outside));
        Assert.Equal(0, reachable[wall]);

        field.Destroy(walls.First(element => element.MapPosition == wall));
        Assert.True(reachable.IsReachable(inside, outside));
        Assert.True(reachable.IsReachable(wall, outside));

        // After Destroy, the map no longer follows the field, so the cell of the next destroyed
        // wall keeps label 0.
        reachable.Destroy();
        field.Destroy(walls[0]);
        Assert.Equal(0, reachable[walls[0].MapPosition]);
    }

    [Fact]
    public void Cells_that_touch_at_a_corner_are_connected()
    {
        var field = new PathField();
        BuildWallSquare(field, 0, 0, 3);
        // This expects the last wall in the list to be the last one placed, at (4, 4). Its cells 4
        // to 5 are then open, but the other walls and the two fences block all four sides, so the
        // path from (2, 2) outwards exists only through corners.
        field.Destroy(field.GetAlivedMapElementsByType(typeof(Wall)).Last());
        field.Place(new PathField.Fence(), 6, 4);
        field.Place(new PathField.Fence(), 4, 6);
        Assert.True(new ReachableMap(field).IsReachable(At(2, 2), At(60, 60)));
    }

    [Fact]
    public void Regions_after_moves_in_build_mode_match_those_of_a_new_map()
    {
        var dividedFieldCount = 0;
        for (var seed = 0; seed < 6; seed++)
        {
            var random = new Random(seed);
            var field = PathField.CreateRandom(seed, 12, 620);
            var reachable = new ReachableMap(field);
            for (var move = 0; move < 60; move++)
            {
                // ElementAt throws if fewer than 400 elements are alive, so the random field must
                // contain at least that many.
                var element = field.GetAlivedMapElementsByType(typeof(MapElement)).ElementAt(random.Next(400));
                var size = element is Wall ? 2 : 6;
                var (x, y) = (random.Next(3, 36) * 2, random.Next(3, 36) * 2);
                if (!field.IsFree(x, y, size))
                    continue;

                // The map is told about the move before the element changes its position, with the
                // old and new positions passed explicitly.
                reachable.UpdateMoveForBuildMode([element], [element.MapPosition], [At(x, y)]);
                element.Move(new VectorFixedPoint2(x, y));

                var fresh = new ReachableMap(field);
                // Both maps may number the same regions differently, so the labels are compared as
                // pairs, which must match one to one. For example, (0,0), (1,2), (2,1) passes, but
                // (1,1), (1,2) fails because the updated map has joined two regions.
                var pairs = Enumerable.Range(0, 7056).Select(pos => (reachable[pos], fresh[pos])).Distinct().ToList();
                Assert.Equal(pairs.Count, pairs.DistinctBy(pair => pair.Item1).Count());
                Assert.Equal(pairs.Count, pairs.DistinctBy(pair => pair.Item2).Count());
                // An undivided field gives two pairs, one for blocked cells and one for the single
                // region. More than two means separate regions, and the final assertion ensures
                // that such fields occurred often enough for the comparison to mean something.
                dividedFieldCount += pairs.Count > 2 ? 1 : 0;
                fresh.Destroy();
            }
        }
        Assert.True(dividedFieldCount > 100);
    }

    [Fact]
    public void Swapping_two_walls_does_not_change_the_regions()
    {
        var field = PathField.CreateRandom(1, 10, 30);
        var reachable = new ReachableMap(field);
        // A copy is needed because RawData gives access to the map's own labels, which the update
        // may change.
        var before = reachable.RawData.ToArray();
        MapElement[] elements = [.. field.GetAlivedMapElementsByType(typeof(Wall)).Take(2)];
        List<int> positions = [.. elements.Select(element => element.MapPosition)];
        reachable.UpdateMoveForBuildMode(elements, positions, [positions[1], positions[0]]);
        Assert.Equal(before, reachable.RawData);
        Assert.Equal(reachable.GetCountList().Length, reachable.ReachableCount);
    }

    [Fact]
    public void Region_labels_do_not_run_out_after_many_updates()
    {
        var field = new PathField();
        var reachable = new ReachableMap(field);
        var house = field.Place(new PathField.House(), 40, 40);
        field.EraseMapElement(house, true);
        // These are 32768 turns, one more than the largest short, so labels that were only ever
        // counted upwards would leave the range of a short.
        for (var turn = 0; turn <= short.MaxValue; turn++)
        {
            // Removes the labels around the house, so that its cells get a new label.
            foreach (var cell in new VectorInt2(10, 10).All())
                reachable.RawData[At(38 + cell.x, 38 + cell.y)] = 0;
            reachable.OnMapElementDestroy(house);
        }
        // Every cell must still be counted exactly once after all the relabelling.
        Assert.Equal(7056, reachable.GetCountList().Sum());
    }

    /// <summary>Builds a closed square with <paramref name="size"/> walls on each side. Each wall covers 2 × 2 cells.</summary>
    private static List<Wall> BuildWallSquare(PathField field, int left, int top, int size)
    {
        var walls = new List<Wall>();
        foreach (var cell in new VectorInt2(size, size).All())
        {
            // Only the border of the square gets walls, row by row, so the first wall returned is
            // the top left corner. With size 3, eight walls enclose 2 × 2 cells.
            if (cell.x == 0 || cell.y == 0 || cell.x == size - 1 || cell.y == size - 1)
                walls.Add(field.Place(new PathField.Fence(), left + 2 * cell.x, top + 2 * cell.y));
        }
        return walls;
    }

    /// <summary>
    /// Must give the same index as MapPosition, because the tests look up walls by comparing the
    /// two.
    /// </summary>
    private static int At(int x, int y) => x + y * PathField.SIZE;
}
