namespace Tovari;

/// <summary>The straight run of a new unit, for example in an assault. When it is over, the unit gets the normal behaviour of its card.</summary>
public class StraightMoveAlgorithm : BaseStraightMoveAlgorithm
{
    private readonly Func<MapElement, bool> isTarget;

    // The cells of the unit and of its target for which the current path was searched.
    private int searchedMyPos = -1;
    private int searchedEnemyPos = -1;

    public StraightMoveAlgorithm(Unit unit) : base(unit)
    {
        isTarget = element => !Unit.IsInvalidAttackBuilding(unit.BattleSide, element);
        unit.IsAssaultBuffActive = true;
    }

    public override void Destroy()
    {
        base.Destroy();
        unit.AttackObservers -= OnAttack;
        unit.IsAssaultBuffActive = false;
    }

    /// <summary>
    /// Only counts the frame while the unit waits for its next attack on the same map element. Returns false if <see cref="Step"/> must do more.
    /// </summary>
    public override bool TrySkipStep()
    {
        if (target is not MapElement { IsAlive: true } || unit.CurrentTarget != target || subAlgorithm != null || !unit.IsInGracePeriod(target))
            return false;
        step++;
        return true;
    }

    protected override void SetBaseMoveDirectionInternal()
    {
        unit.AttackObservers -= OnAttack;
        unit.AttackObservers += OnAttack;
    }

    protected override void SwapAlgorithm()
    {
        unit.Algorithm = CardTypeExtension.CreateAlgorithm(unit, unit.Card.Type.Favorite);
        Destroy();
    }

    protected override VectorFixedPoint2 GetSwapedDestinationInternal() => unit.Algorithm.GetDestination();

    protected override bool IsWalkable(int pos) => unit.Field.IsWalkable(pos);

    protected override FieldElement? FindNearestInRangeTarget() =>
        (FieldElement?)FindNearestInRangeEnemy() ?? unit.Field.GetNearestMapElement<MapElement>(unit.RangeCondition, isTarget);

    protected override bool DetectedOutRangeProcess(Field field, int mapPos, out FieldElement? moveTarget)
    {
        moveTarget = detectedElement;
        var goal = detectedElement!.MapPosition;
        if (mapPos == goal)
        {
            (path, searchedMyPos, searchedEnemyPos) = (null, -1, -1);
            moveDirection = VectorFixedPoint2.ZERO;
        }
        else
        {
            if (mapPos != searchedMyPos || goal != searchedEnemyPos)
            {
                (searchedMyPos, searchedEnemyPos) = (mapPos, goal);
                path = SearchPath(field.WalkCostMap, goal);
            }
            moveDirection = (GetDestinationFromPath(goal) - unit.Position).Normalized;
        }
        return unit.Card.Type.Role == CardRole.AssaultAttacker;
    }

    // Tolerance of IsOnShortestPath, in path costs, and of CanGoAround, in steps.
    private const int WALL_IGNORE_COST = 6;
    private const int WALL_BREAK_TIME = 900;

    // Whether ShouldStopHittingWall has checked the wall since the unit's last attack.
    private bool checkedWall;

    private void OnAttack(FieldElement elem) => checkedWall = false;

    protected override bool ShouldStopHittingWall(Wall wall)
    {
        if (checkedWall)
            return false;
        checkedWall = true;
        if (CanBeDestroyedInTime(wall))
            return false;
        return wall.Extraneous
            || (!AreBuildingsWalledOff() && !IsOnShortestPath(wall) && unit.Field.MapElements.OfType<Building>().All(building => CanGoAround(wall, building)));
    }

    /// <summary>Returns whether the unit can destroy the wall within <see cref="WALL_BREAK_TIME"/> frames.</summary>
    private bool CanBeDestroyedInTime(Wall wall)
    {
        var damage = unit.CalculateDealDamage(wall, out _);
        var hits = (damage + wall.Hp - 1) / damage;
        return hits < WALL_BREAK_TIME / unit.Card.Type.AbilityWait + 1;
    }

    /// <summary>Returns whether there are buildings in an area next to the unit that it can't walk to.</summary>
    private bool AreBuildingsWalledOff()
    {
        var (map, reachable) = (unit.Field.Map, unit.Field.ReachableMap);
        var (x, y) = map.GetXY(unit.MapPosition);
        var regions = new HashSet<int>();
        foreach (var delta in Map.NeighborDeltas)
        {
            var (nextX, nextY) = (x + 2 * delta.dx, y + 2 * delta.dy);
            if (map.IsOnMap(nextX, nextY) && reachable[map.GetPosFromXY(nextX, nextY)] is var region && region != 0 && region != reachable[unit.MapPosition])
                regions.Add(region);
        }
        return regions.Count > 0 && unit.Field.MapElements.OfType<Building>().Any(building => regions.Contains(reachable[building.MapPosition]));
    }

    /// <summary>Returns whether the flow field to the buildings leads through this wall.</summary>
    private bool IsOnShortestPath(Wall wall)
    {
        if (!unit.Field.TryGetGridPathFinder(out var finder, unit.MaxRange, unit.MinRange, typeof(Building), CardElement.None, unit.JumpWalls))
            return false;
        var map = unit.Field.Map;
        var near = wall.GetNearestMapPosition(unit.MapPosition);
        var (x, y) = map.GetXY(unit.MapPosition);
        var (wallX, wallY) = map.GetXY(near);
        var limit = finder.GetCost(near) - WALL_IGNORE_COST;
        // The path leads through the wall if no other path costs much less, and if the costs fall sharply between two cells of the wall.
        return finder.GetCost(unit.MapPosition) - Math.Abs(wallX - x) - Math.Abs(wallY - y) >= limit
            && wall.GetFootPrintPositions().Exists(cell => cell != near && finder.GetCost(cell) <= limit);
    }

    /// <summary>Estimates whether the unit can reach the building without a long detour. Simulates steps with a sidestep at every wall.</summary>
    private bool CanGoAround(Wall wall, Building building)
    {
        var field = unit.Field;
        var start = field.Map.GetXY(unit.MapPosition);
        var goal = field.Map.GetXY(building.GetNearestMapPosition(unit.MapPosition));
        var offset = new VectorInt2(goal.t1 - start.t1, goal.t2 - start.t2);
        var steps = Math.Max(Math.Abs(offset.x), Math.Abs(offset.y));
        if (steps < 2)
            return true;

        var step = new VectorFixedPoint2(offset.x, offset.y) / steps;
        var position = field.Map.GetFixedPointPositionFromMapPosition(unit.MapPosition);
        var blockedStep = 1;
        while (blockedStep < steps && field.GetMapElement<Wall>(position + step * blockedStep)?.GroupId != wall.GroupId)
            blockedStep++;
        var remainingSteps = steps - blockedStep - 1;
        if (blockedStep == steps || remainingSteps <= 0)
            return true;

        var (signX, signY) = (Math.Sign(step.x.GetRaw()), Math.Sign(step.y.GetRaw()));
        var limit = offset.Magnitude + WALL_IGNORE_COST;
        for (var i = 1; i <= limit; i++)
        {
            var previous = position;
            position += step;
            if (field.GetMapElement<Wall>(position) == null)
            {
                if (--remainingSteps == 0)
                    return true;
                continue;
            }
            if (FindSidestep(previous, position, signX, signY) is not { } sidestep)
                return false;

            position = previous + new VectorFixedPoint2(sidestep.x, sidestep.y);
            var remainingOffset = new VectorInt2(goal.t1 - position.x.ToInt(), goal.t2 - position.y.ToInt());
            var distance = Math.Max(Math.Abs(remainingOffset.x), Math.Abs(remainingOffset.y));
            if (distance <= 1)
                return true;
            step = new VectorFixedPoint2(remainingOffset.x, remainingOffset.y) / distance;
            remainingSteps = distance - 1;
        }
        return false;
    }

    /// <summary>Returns the offset of a neighbouring cell that has no wall and doesn't lead back.</summary>
    private VectorInt2? FindSidestep(VectorFixedPoint2 previous, VectorFixedPoint2 blocked, int signX, int signY)
    {
        var map = unit.Field.Map;
        var (x, y) = map.GetXY(previous);
        for (var dy = -1; dy <= 1; dy++)
        {
            for (var dx = -1; dx <= 1; dx++)
            {
                var leadsBack = (signY != 0 && dy == -signY) || (signX != 0 && dx == -signX);
                if (leadsBack || (dx == 0 && dy == 0) || !map.IsOnMap(x + dx, y + dy))
                    continue;
                var cell = map.GetPosFromXY(x + dx, y + dy);
                if (cell != map.GetPosFromFixedPointPosition(blocked) && !unit.Field.IsWall(cell))
                    return new VectorInt2(dx, dy);
            }
        }
        return null;
    }
}
