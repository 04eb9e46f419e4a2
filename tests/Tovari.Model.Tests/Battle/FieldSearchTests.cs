/*
 * Looks up elements of a field by position, range and type, and checks which one wins, what the
 * indexes contain after changes and what the garbage collector can reclaim. Create puts elements
 * on exact cells, so the distances in a test can be worked out from its coordinates. The sets by
 * type and the coarse grid are indexes beside the list of elements. Some searches must also run
 * without allocating memory.
 */
using System.Runtime.CompilerServices;

namespace Tovari;

[Collection("Masters")]
public class FieldSearchTests
{
    private readonly Field field = new();

    public FieldSearchTests() => SampleBuildings.Load();

    [Fact]
    public void Search_prefers_the_first_offset_among_equally_near_elements()
    {
        var (right, left) = (Create(MapType.Wall, 24, 20), Create(MapType.Wall, 14, 20));
        var range = new RangeCondition { Position = new VectorFixedPoint2(20, 20) + VectorFixedPoint2.HALF, RangeMax = 10 };
        Assert.Same(right, field.GetNearestMapElement<Wall>(range));
        Assert.Same(right, field.GetNearestMapElement<MapElement>(range, _ => true));
        // The filter doesn't make the search go on to the next element. The left wall is in range,
        // as the list below shows, but the right one is found first and rejected, so the result is
        // null.
        Assert.Null(field.GetNearestMapElement<Wall>(range, wall => wall == left));
        Assert.Null(field.GetNearestMapElement<Building>(range));
        Assert.Equal([right, left], field.GetMapElementsInRange<Wall>(range));
        // The static lambda captures nothing, so no closure is counted as memory of the search.
        Assert.Equal(0, Allocations.MeasureBytes(() => field.GetNearestMapElement<Wall>(range, static _ => true)));
    }

    [Fact]
    public void The_walkable_edge_of_a_building_counts_as_free_ground()
    {
        var cannon = Create(MapType.Cannon, 20, 20);
        // The cannon covers 20, 20, but only as its walkable edge. GetMapElementsAt ignores such a
        // cell, whereas GetMapElement still returns the cannon there, so the two can't replace
        // each other.
        Assert.Empty(field.GetMapElementsAt<MapElement>(At(20, 20)));
        Assert.Equal([cannon], field.GetBuildingsAt<Building>(At(21, 21)));
        Assert.Same(cannon, field.GetMapElement<Cannon>(At(20, 20)));
        Assert.Null(field.GetMapElement<Wall>(At(20, 20)));
    }

    [Fact]
    public void Sets_of_alive_elements_follow_added_and_destroyed_buildings()
    {
        var (first, second) = (Create(MapType.Cannon, 20, 20), Create(MapType.Mortar, 40, 20));
        // The set is fetched once, before the changes below, and must follow them without being
        // fetched again.
        var defences = field.GetAlivedMapElementsByType(typeof(DefenceBuilding));
        // The centres are at x 23 and 43, so 33 is equally far from both and the first building
        // wins. From 34, the second is nearer.
        Assert.Same(first, field.GetNearestMapElement<Building>(new VectorFixedPoint2(33, 23)));
        Assert.Same(second, field.GetNearestMapElementToEdge<Building>(new VectorFixedPoint2(34, 23)));

        var third = Create(MapType.Cannon, 60, 20);
        field.DestroyBuilding(first);
        // The destroyed cannon has left the set and the later one has joined it at the end.
        Assert.Equal([second, third], defences);
        Assert.Equal(0, Allocations.MeasureBytes(() => field.GetNearestMapElement<Building>(new VectorFixedPoint2(33, 23))));
        Assert.Equal(0, Allocations.MeasureBytes(() => field.GetNearestMapElementToEdge<Building>(new VectorFixedPoint2(33, 23))));
    }

    [Fact]
    public void The_coarse_grid_finds_an_approximately_nearest_building()
    {
        var places = new VectorInt2(4, 4).All().Select(cell => cell * 18);
        // The 16 cannons stand 18 cells apart, in four rows of four from 8 to 62, so they don't
        // touch.
        Building[] buildings = [.. places.Select(place => (Building)Create(MapType.Cannon, 8 + place.x, 8 + place.y))];
        var index = new Field.MiniMapCollection<Building>(field);
        Assert.All(buildings, building => Assert.Same(building, index.GetClosest(building.Position)));
        // Only the index loses these buildings; they stay on the field. With two left, the search
        // has to cross many empty cells of the grid.
        foreach (var building in buildings[2..])
            index.Remove(building);
        // Building 15 is in the corner opposite to building 0, so building 1 is nearer to it.
        // Building 12 is in line with building 0. An index without elements returns null.
        Assert.Same(buildings[1], index.GetClosest(buildings[15].Position));
        Assert.Same(buildings[0], index.GetClosest(buildings[12].Position));
        Assert.Null(new Field.MiniMapCollection<Wall>(field).GetClosest(VectorFixedPoint2.ZERO));
    }

    [Fact]
    public void Resetting_a_field_releases_its_path_finders()
    {
        // One path finder belongs to the field itself, the other to a clone that nothing here
        // refers to any more.
        var (own, copied) = (CreatePathFinder(static field => field), CreatePathFinder(static field => field.Clone()));
        field.UnDestroyEverything();
        GC.Collect();
        // A weak reference doesn't keep its target alive, so IsAlive is false after the collection
        // only if the reset field no longer leads to the path finder.
        Assert.False(own.IsAlive);
        Assert.False(copied.IsAlive);
    }

    /// <summary>Not inlined, so that no reference to the path finder stays on the stack.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference CreatePathFinder(Func<Field, Field> selectField)
    {
        // The path finder must be requested with the walk costs of the same field, so the selected
        // field is kept in a local variable and the selector runs only once.
        var selectedField = selectField(field);
        return new WeakReference(selectedField.GetAStarPathFinder(selectedField.WalkCostMap));
    }

    private MapElement Create(MapType type, int x, int y) => field.CreateMapElement(At(x, y), type, 0, 0)!;

    private int At(int x, int y) => field.Map.GetPosFromXY(x, y);
}
