/*
 * Picks a target, stops it together with whatever else the ability hits, and holds that group
 * until it is released or dead. SearchTarget chooses the root, DoAbility fills stoppedElements
 * from it, and SearchTarget then keeps returning the root while it lives. A non-null
 * stoppedElements marks a held group: UnStop releases the survivors and clears it, whereas
 * CancelStopping clears it without releasing anyone.
 */
namespace Tovari;

/// <summary>Stops defence buildings and enemy units until this unit is destroyed or changes sides.</summary>
public class StopperAlgorithm : AStarOrDirectMoveAlgorithm
{
    private FieldElement[]? stoppedElements;

    /// <summary>The element on which the unit last used its ability, or its next target.</summary>
    private FieldElement? stoppedElementRoot;

    public StopperAlgorithm(Unit unit) : base(unit) => unit.DestroyObservers += UnStop;

    /// <summary>Whether the unit stops others or prepares to do so. It doesn't walk while this is true.</summary>
    public override bool IsAttacking => stoppedElements != null || base.IsAttacking;

    protected override Units TargetUnits => Enemies;

    protected override bool IsTargetable(FieldElement elem) => !elem.IsStopped;

    public override void Destroy()
    {
        base.Destroy();
        unit.DestroyObservers -= UnStop;
        // Needed when the behaviour ends while the unit lives, or the group would stay stopped.
        // After an earlier UnStop the array is null and this does nothing.
        UnStop();
    }

    public void UnStop()
    {
        if (stoppedElements == null)
            return;
        foreach (var element in stoppedElements)
        {
            if (element.IsAlive)
                element.UnStop();
        }
        CancelStopping();
    }

    public void CancelStopping()
    {
        if (stoppedElements == null)
            return;
        unit.InvokeSpecialBuff(false, VectorFixedPoint2.ZERO, 0);
        (stoppedElements, stoppedElementRoot) = (null, null);
    }

    public override void DoAbility(FieldElement elem)
    {
        // A second group would overwrite the array and lose the elements that still have to be
        // released.
        if (stoppedElements != null)
            return;
        stoppedElementRoot = elem;
        var hit = unit.CalculateHitElements(elem, false, static e => e is DefenceBuilding or Unit);
        if (hit.Length == 0)
            return;
        // Sorting by id makes the order of stopping and releasing independent of the order in
        // which the hits were found.
        Array.Sort(hit, static (a, b) => a.ObjectId.CompareTo(b.ObjectId));
        stoppedElements = hit;
        foreach (var element in hit)
            unit.StopFieldElement(element);
        unit.StopFieldObservers(elem);
    }

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        if (stoppedElements != null)
        {
            if (stoppedElementRoot is { IsAlive: true })
                return stoppedElementRoot;
            // The root is dead but others are still held, so the unit gets no new target yet.
            if (Array.Exists(stoppedElements, static element => element.IsAlive))
                return null;
            CancelStopping();
        }
        FieldElement? building = unit.BattleSide == BattleSide.Attacker ? FindReachableDefence() : null;
        return stoppedElementRoot = building ?? Enemies.Public.Where(IsTargetableUnit).GetNearest(unit.Position);
    }

    private MapElement? FindReachableDefence()
    {
        var footPrints = unit.Field.GetOrCreateFieldFootPrints(unit.MaxRange, unit.MinRange, typeof(DefenceBuilding));
        MapElement? nearest = null;
        var best = FixedPoint.MAX_VALUE;
        foreach (var building in unit.Field.GetAlivedMapElementsByType(typeof(DefenceBuilding)))
        {
            var distance = (building.Position - unit.Position).SqrMagnitude;
            // The strict comparison keeps the first of equally distant buildings. Reachability is
            // tested last, just for buildings that would be nearer.
            if (!building.IsStopped && distance < best && footPrints.IsReachable(unit.MapPosition, building))
                (nearest, best) = (building, distance);
        }
        return nearest;
    }
}
