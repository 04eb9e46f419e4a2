namespace Tovari;

/// <summary>
/// Attacks the first wall on the path to a building, or the nearest building if no walls are in the way. Wall breakers and area breakers blow
/// themselves up there.
/// </summary>
public class BomberAttackerAlgorithm(Unit unit) : AStarOrDirectMoveAlgorithm(unit)
{
    // Reaches across the whole field.
    private const int SEARCH_RANGE = 130;

    private bool isWaitingRecalc;

    public override CardFavorite FavoriteTargetType => CardFavorite.Wall;

    public override bool IsOverridable => true;

    protected override Units TargetUnits => Enemies;

    protected override bool KeepsTarget => true;

    protected override bool IsTargetableUnit(Unit u) => false;

    public override void DoAbility(FieldElement elem)
    {
        if (unit.Card.Type.Role is CardRole.WallBreaker or CardRole.AreaBreaker)
            unit.Explode();
        else
            unit.Attack(elem);
    }

    public override VectorFixedPoint2 GetDestination()
    {
        if (isWaitingRecalc)
            return unit.Position;
        var goalPos = -1;
        if (path == null)
        {
            target ??= SearchTarget(out goalPos);
            if (target != null)
                TryTarget(target);
        }
        return GetDestinationFromPath(goalPos);
    }

    /// <summary>Queues the search for a new target, because many units can lose the same wall in one frame.</summary>
    protected override void OnNeedRecalculation()
    {
        isWaitingRecalc = true;
        unit.Field.EnqueueRecalculableElement(this);
    }

    public override void Recalculate()
    {
        isWaitingRecalc = false;
        base.Recalculate();
    }

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        if (isWaitingRecalc)
            return null;
        var buildings = unit.Field.GetMapElementsOrderedInBigRange<Building>(new RangeCondition { Position = unit.Position, RangeMax = SEARCH_RANGE });
        while (buildings.Count > 0)
        {
            SearchPathTo(buildings.Dequeue().Value);
            if (SearchTargetWall(path!.Count, unit.Field.IsWall) is { } barrier)
                return barrier;
        }

        var nearest = (MapElement?)unit.Field.GetNearestMapElement<Building>(unit.Position) ?? unit.Field.GetNearestMapElement<Wall>(unit.Position);
        if (nearest == null)
            path = null;
        else
            SearchPathTo(nearest);
        return nearest;
    }

    private void SearchPathTo(MapElement element)
    {
        var walkCostMap = unit.OwnWalkCostMap;
        // The path may end inside the element, so the element's cells are walkable during the search.
        element.ClearRoomData(walkCostMap.GetData());
        path = SearchPath(walkCostMap, element.GetNearestMapPosition(unit.MapPosition));
        element.FillRoomData(walkCostMap.GetData(), unit.JumpWalls);
    }
}

/// <summary>Blows itself up next to the nearest attacker or the headquarters.</summary>
public class BomberDefenderAlgorithm(Unit unit) : AStarOrDirectMoveAlgorithm(unit)
{
    protected override Units TargetUnits => Enemies;

    public override void DoAbility(FieldElement elem) => unit.Explode();

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        return AttackersAndHQ.GetNearest(unit.Position);
    }
}
