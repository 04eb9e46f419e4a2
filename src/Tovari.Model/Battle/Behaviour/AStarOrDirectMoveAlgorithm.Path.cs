namespace Tovari;

/// <summary>Plans the path to the target, cell by cell.</summary>
public abstract partial class AStarOrDirectMoveAlgorithm
{
    /// <summary>
    /// The path to the target. Its current cell is the unit's own or the next one. Null before the search and for units that fly directly; empty if
    /// no path exists or the unit can hit the target from everywhere.
    /// </summary>
    protected ITwoWayEnumerator<int>? path;

    // Only used during CalculateReachableDestination: the cells from which the unit can hit its target, those that remain to be tried as a goal, and
    // a stack for the search for adjacent cells.
    private CellSet? standableCells;
    private CellSet? untriedCells;
    private Stack<int>? remainingGroupCells;

    public ITwoWayEnumerator<int>? Path => path;

    /// <summary>Whether a ranged unit looks for a reachable cell within range of a target unit, because it can't break walls.</summary>
    protected virtual bool IsMoveNearestReachable =>
        GetAStarCostMode() == CostMode.NotBreakableWall && unit.BattleSide == BattleSide.Attacker;

    private bool IsRangedAttacker => unit.MaxRange > 1 && unit.BattleSide == BattleSide.Attacker;

    protected virtual CostMode GetAStarCostMode()
    {
        if (unit.JumpWalls)
            return CostMode.WalkThroughWall;
        if (unit.BattleSide == BattleSide.Defence)
            return CostMode.NotBreakableWall;
        var role = unit.Card.Type.Role;
        var canBreak = role is CardRole.WallBreaker or CardRole.AreaBreaker
            || (role != CardRole.Poisoner && CardTypeExtension.CanDealDamage(unit.Card.Type));
        return canBreak ? CostMode.BreakableWall : CostMode.NotBreakableWall;
    }

    /// <summary>Also clears the target.</summary>
    protected void ClearPath() => (path, target) = (null, null);

    protected ITwoWayEnumerator<int> SearchPath(Map walkCostMap, int goalPos) => SearchPath(walkCostMap, goalPos, unit.MapPosition);

    protected ITwoWayEnumerator<int> SearchPath(Map walkCostMap, int goalPos, VectorFixedPoint2 newPosition)
    {
        var map = unit.Field.Map;
        return SearchPath(walkCostMap, goalPos, map.IsFixedPointOnMap(newPosition) ? map.GetPosFromFixedPointPosition(newPosition) : unit.MapPosition);
    }

    protected ITwoWayEnumerator<int> SearchPath(Map walkCostMap, int goalPos, int ownPosition)
    {
        if (goalPos == -1 || unit.IsGlobalRange)
            return TwoWayListEnumerator<int>.Empty;
        var finder = unit.Field.GetAStarPathFinder(walkCostMap);
        finder.Clear(GetAStarCostMode());
        finder.Run(goalPos, ownPosition);
        return finder.PathEnumerator;
    }

    public override VectorFixedPoint2 GetDestination() => GetDestinationInternal(-1);

    protected VectorFixedPoint2 GetDestinationInternal(int goalPos)
    {
        (lastCheckedWallPos, wall) = (-1, null);
        if (!unit.IsFlying && path != null)
            return GetDestinationFromPath(-1);
        target ??= SearchTarget(out goalPos);
        if (target == null)
            return unit.Position;

        TryTarget(target);
        if (unit.IsGlobalRange)
        {
            path = TwoWayListEnumerator<int>.Empty;
            return unit.Position;
        }
        if (unit.IsFlying)
            return GetFlyingDestination(target);
        PlanPath(target, goalPos);
        return GetDestinationFromPath(-1);
    }

    protected VectorFixedPoint2 GetFlyingDestination(FieldElement goal)
    {
        if (goal is not MapElement element)
            return goal.GetCenterPosition();
        var point = unit.GetNearestAttackablePosition(element);
        // The list of cells is empty for elements without a body, such as statues. A spell can send units to them.
        return unit.IsInRange(point) || element.GetFootPrintPositions() is not { Count: > 0 } body
            ? point
            : unit.Field.Map.GetFixedPointPositionFromMapPosition(RandomUtils.GetFromEnumerable(body));
    }

    private void PlanPath(FieldElement goal, int goalPos)
    {
        if (goalPos == -1)
        {
            var range = unit.RangeCondition;
            range.Position = goal is Unit moving
                ? moving.GetPositionEstimate(unit.AbilityStartup, unit.MaxRange)
                : goal.GetNearestMapPositionFixed(unit.MapPosition);
            goalPos = unit.GetNearestStandableInRange(range);
        }

        var walkCostMap = unit.OwnWalkCostMap;
        if (goal is MapElement element)
        {
            // The path may end inside the target, so the target's cells are walkable during the search.
            element.ClearRoomData(walkCostMap.GetData());
            path = SearchPath(walkCostMap, goalPos);
            if (IsRangedAttacker)
                CalculateReachableDestination(GetFootPrintDict(element), ref goalPos);
            element.FillRoomData(walkCostMap.GetData(), unit.JumpWalls);
        }
        else
        {
            path = SearchPath(walkCostMap, goalPos);
            if (IsMoveNearestReachable && IsRangedAttacker)
                PlanPathToUnit((Unit)goal, ref goalPos);
        }
        if (path.Count == 0)
            OnInvalidPath();
    }

    private void PlanPathToUnit(Unit goal, ref int goalPos)
    {
        var range = GetActivationRangeCondition(goal).RangeMax;
        CalculateReachableDestination(GetUnitFootPrints(goal, range), ref goalPos);
        // GetActivationRangeCondition can return a shorter range. If no path leads into it, the full range is sufficient.
        if (range != unit.MaxRange && path!.Count == 0)
            CalculateReachableDestination(GetUnitFootPrints(goal, unit.MaxRange), ref goalPos);
    }

    /// <summary>Returns the position of the next cell. The path stays at that cell, so that the next call continues there.</summary>
    /// <param name="goalPos">The cell to which attackers go if the path has no next cell; −1 to stay.</param>
    protected VectorFixedPoint2 GetDestinationFromPath(int goalPos)
    {
        var map = unit.Field.Map;
        var own = unit.MapPosition;
        if (path is { Count: > 0 })
        {
            do
            {
                if (IsNextCell(path, own))
                    return map.GetFixedPointPositionFromMapPosition(path.Current);
            }
            while (path.MoveNext());
        }
        return goalPos == -1 || unit.BattleSide == BattleSide.Defence ? unit.Position : map.GetFixedPointPositionFromMapPosition(goalPos);
    }

    /// <summary>Returns whether the unit must go to the path's current cell. Otherwise, the caller tries the following cell.</summary>
    private bool IsNextCell(ITwoWayEnumerator<int> cells, int ownCell)
    {
        if (cells.Current == ownCell)
            return false;
        if (unit.BattleSide == BattleSide.Defence)
            return !unit.Field.IsWall(cells.Current);
        if (cells.Index + 1 >= cells.Count)
            return true;
        // Skips walls, because the unit jumps to the cell behind them.
        if (unit.JumpWalls && unit.Field.IsEnabledWall(cells.Current))
            return false;
        // If the path leads from this cell to the unit's own cell, the unit is already past it.
        return cells.Get(cells.Index + 1) != ownCell;
    }

    /// <summary>Returns the cells from which the unit can hit the element; only the unit's own cell if its range is unlimited.</summary>
    protected IReadOnlyList<int> GetFootPrintDict(MapElement element)
    {
        var footPrints = unit.Field.GetOrCreateFieldFootPrints(unit.MaxRange, unit.MinRange, typeof(Building));
        if (footPrints is GlobalFootPrints)
            return [unit.MapPosition];
        if (footPrints is not FieldFootPrints known)
            throw new InvalidOperationException("Using unexpected IFootPrints type " + footPrints.GetType().Name);

        if (!known.Dictionary.ContainsKey(element))
            known.AddMapElement(element);
        if (known.Dictionary.TryGetValue(element, out var cells))
            return cells;
        LogService.LogWarning("Still null!");
        return element.GetFootPrintPositions();
    }

    /// <summary>Returns the cells within range of the other unit's predicted position.</summary>
    protected IReadOnlyList<int> GetUnitFootPrints(Unit targetUnit, int range)
    {
        var map = unit.Field.Map;
        var centre = map.GetXY(targetUnit.GetPositionEstimate(unit.AbilityStartup, unit.MaxRange));
        var cells = new List<int>();
        foreach (var offset in RangeMatrix.Get(range).GetInRangeXYsArray())
        {
            if (map.IsOnMap(centre.t1 + offset.x, centre.t2 + offset.y))
                cells.Add(map.GetPosFromXY(centre.t1 + offset.x, centre.t2 + offset.y));
        }
        return cells;
    }

    protected bool IsUnitReachableByFoot(Unit targetUnit)
    {
        if (unit.IsGlobalRange)
            return true;
        var reachable = unit.Field.ReachableMap;
        var own = reachable[unit.MapPosition];
        return own == -1 || own == reachable[targetUnit.MapPosition] || GetUnitFootPrints(targetUnit, unit.MaxRange).Any(cell => reachable[cell] == own);
    }

    /// <summary>
    /// Selects a cell that the unit can reach in few steps, and sets the path to it. Searches only one path for each group of adjacent cells.
    /// </summary>
    protected void CalculateReachableDestination(IReadOnlyList<int> cells, ref int goalPos)
    {
        standableCells ??= [];
        untriedCells ??= [];
        standableCells.Clear();
        untriedCells.Clear();
        int[] candidates = [.. cells.Where(cell => !unit.Field.IsWall(cell))];
        // No path is shorter if the unit already stands on one of the cells.
        if (candidates.Length == 0 || path is { Count: > 0 } && candidates.Contains(path.Current))
            return;
        standableCells.AddRange(candidates);
        untriedCells.AddRange(candidates);

        var nearest = candidates[unit.Field.Map.GetClosestIndex(unit.MapPosition, candidates)];
        if (nearest != goalPos)
            TryCellAsGoal(nearest, ref goalPos);
        RemoveConnectedUntriedCells(goalPos);
        RemoveConnectedUntriedCells(nearest);
        foreach (var next in untriedCells)
        {
            RemoveConnectedUntriedCells(next);
            TryCellAsGoal(next, ref goalPos);
        }
    }

    private void TryCellAsGoal(int cell, ref int goalPos) =>
        path = GetShortestPath(path!, SearchPath(unit.OwnWalkCostMap, cell), ref goalPos, cell, standableCells!, standableCells!);

    private void RemoveConnectedUntriedCells(int start)
    {
        remainingGroupCells ??= [];
        untriedCells!.Remove(start);
        if (start >= 0)
            remainingGroupCells.Push(start);
        var map = unit.Field.Map;
        while (remainingGroupCells.TryPop(out var cell))
        {
            var x = cell % map.Width;
            if (x > 0)
                Take(cell - 1);
            if (x < map.Width - 1)
                Take(cell + 1);
            Take(cell - map.Width);
            Take(cell + map.Width);
        }

        void Take(int neighbour)
        {
            if (untriedCells.Remove(neighbour))
                remainingGroupCells.Push(neighbour);
        }
    }

    /// <summary>Returns the path that reaches a valid cell in fewer steps, or <paramref name="a"/> if both need the same number.</summary>
    protected static ITwoWayEnumerator<int> GetShortestPath(
        ITwoWayEnumerator<int> a, ITwoWayEnumerator<int> b, ref int goal, int goalB, CellSet validPosA, CellSet validPosB)
    {
        if (b.Count == 0)
            return a;
        if (a.Count == 0)
        {
            goal = goalB;
            return b;
        }

        var (i, j) = (a.Index, b.Index);
        while (true)
        {
            if (validPosA.Contains(a.Get(i)))
                return a;
            if (validPosB.Contains(b.Get(j)))
            {
                goal = goalB;
                return b;
            }
            var (canStepA, canStepB) = (i < a.Count - 1, j < b.Count - 1);
            if (!canStepA && !canStepB)
                return a;
            i += canStepA ? 1 : 0;
            j += canStepB ? 1 : 0;
        }
    }
}
