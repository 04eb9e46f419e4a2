/*
 * Checks two caches that follow units by their map positions: CloseUnitsCache, which orders
 * attackers around a building by distance, and RangeUnitsCache, which raises events for an area.
 * The caches are driven only through OnMoveUnit and OnUndyingUnit, with no battle running. Units
 * are blank objects whose private fields are set through accessors, so a test controls just hit
 * points and the undying state.
 */
using System.Runtime.CompilerServices;

namespace Tovari;

[Collection("Masters")]
public class CloseUnitsCacheTests
{
    private readonly Field field = new();
    private readonly Building cannon;
    private readonly CloseUnitsCache cache;

    public CloseUnitsCacheTests()
    {
        SampleBuildings.Load();
        // The centre of the cannon is the corner between the cells (32, 32) and (33, 33).
        cannon = (Building)field.CreateMapElement(At(30, 30), MapType.Cannon, 0, 0)!;
        cache = new CloseUnitsCache(cannon, cannon.CalculateRangePositions(0, 8), BattleSide.Attacker, null);
    }

    [Fact]
    public void Units_are_ordered_by_distance_and_then_by_arrival()
    {
        var (far, left, right) = (CreateUnit(), CreateUnit(), CreateUnit());
        // A position of -1 means that the unit is not on the map, so this call is an arrival.
        // Columns 28 and 37 are equally far from the centre, 4.5 cells to the middle of each cell,
        // so arrival decides between left and right.
        cache.OnMoveUnit(far, -1, At(33, 26));
        cache.OnMoveUnit(left, -1, At(28, 33));
        cache.OnMoveUnit(right, -1, At(37, 33));
        Assert.Equal([left, right, far], cache.GetOrderedByDistance());

        // A unit that moves to a cell at the same distance keeps its place in the order.
        cache.OnMoveUnit(left, At(28, 33), At(28, 32));
        Assert.Same(left, cache.GetClosest());
        // A unit drops out either by moving beyond the range or by leaving the map with -1.
        cache.OnMoveUnit(left, At(28, 32), At(10, 10));
        cache.OnMoveUnit(right, At(37, 33), -1);
        Assert.Equal([far], cache.GetOrderedByDistance());
        // Adding, listing and removing a unit must not allocate memory.
        Assert.Equal(0, Allocations.MeasureBytes(() =>
        {
            cache.OnMoveUnit(left, At(10, 10), At(28, 32));
            foreach (var unit in cache.GetOrderedByDistance())
                cache.RangePositions.Contains(unit.Hp);
            cache.OnMoveUnit(left, At(28, 32), At(10, 10));
        }));
    }

    [Fact]
    public void Units_are_ordered_last_while_they_cannot_die()
    {
        var (near, far, outside) = (CreateUnit(), CreateUnit(), CreateUnit());
        cache.OnMoveUnit(near, -1, At(33, 35));
        cache.OnMoveUnit(far, -1, At(33, 38));
        // Setting the field does not reorder anything by itself; the cache learns of the change
        // through OnUndyingUnit. The unit outside the range must not enter the list by that call.
        Undying(near) = Undying(outside) = 1;
        cache.OnUndyingUnit(near, At(33, 35));
        cache.OnUndyingUnit(outside, At(1, 1));
        Assert.Equal([far, near], cache.GetOrderedByDistance());
        // Coming closer does not lift an undying unit above one that can die.
        cache.OnMoveUnit(near, At(33, 35), At(33, 34));
        Assert.Equal([far, near], cache.GetOrderedByDistance());
        Undying(near) = 0;
        cache.OnUndyingUnit(near, At(33, 34));
        Assert.Equal([near, far], cache.GetOrderedByDistance());
    }

    [Fact]
    public void An_area_raises_events_when_units_enter_and_leave()
    {
        var unit = CreateUnit();
        var events = new List<string>();
        var area = new RangeUnitsCache(new RangeCondition { RangeMax = 3 }, BattleSide.Defence, null);
        area.AddUnitObservers += _ => events.Add("in");
        area.RemoveUnitObservers += _ => events.Add("out");
        // Moves within the area raise no further event. The unit then loses its hit points and
        // later leaves the map, which together must give a single "out".
        area.OnMoveUnit(unit, -1, 0);
        area.OnMoveUnit(unit, 0, 1);
        Assert.Equal([unit], area.Units);
        Hp(unit) = 0;
        area.OnMoveUnit(unit, 1, 2);
        area.OnMoveUnit(unit, 2, -1);
        Assert.Equal(["in", "out"], events);
    }

    private static Unit CreateUnit()
    {
        var unit = BlankUnit.Create();
        // A blank unit has no hit points and would count as dead.
        Hp(unit) = 1;
        return unit;
    }

    private int At(int x, int y) => field.Map.GetPosFromXY(x, y);

    /// <summary>
    /// The accessor returns a reference to the private field, so assigning to the call writes the
    /// field. The name is a plain string, so renaming the field fails only at run time.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "hp")]
    private static extern ref int Hp(FieldElement element);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "undying")]
    private static extern ref int Undying(FieldElement element);
}
