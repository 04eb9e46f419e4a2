/*
 * Selects what the unit attacks and the cell it shoots from. SearchTarget ranks the candidate
 * groups by priority, then by distance, and asks for a reachable cell if the result is a map
 * element. Between these searches, TryFastTarget uses a shared flow field to find a building that
 * may replace the target on the way. Both paths keep target and curPriority in step, since later
 * comparisons measure candidates against that pair.
 */
namespace Tovari;

public partial class MinRangeAttackerAlgorithm
{
    private IGridPathFinder? favoritePathFinderCache;
    private IGridPathFinder? basicPathFinderCache;
    /// <summary>
    /// Needed because null is a valid result for both finders, so the fields alone can't show
    /// whether the setup has run.
    /// </summary>
    private bool pathFindersInitialized;

    /// <summary>
    /// Null means no group and no flow field of its own, so only the search through all buildings
    /// remains. Units are not in the groups, so CardFavorite.OtherSideUnit is mapped to defence
    /// buildings.
    /// </summary>
    private Type? FavoriteType => favorite switch
    {
        CardFavorite.DefenceBuilding or CardFavorite.OtherSideUnit => typeof(DefenceBuilding),
        CardFavorite.Wall => typeof(Wall),
        CardFavorite.Treasure => typeof(ResourceBuilding),
        _ => null,
    };

    /// <summary>
    /// Returns groups of possible targets. The second group is only searched if the first has nothing better than the current target.
    /// </summary>
    private IEnumerable<IEnumerable<FieldElement>> GetTargetGroups()
    {
        if (unit.BattleSide == BattleSide.Defence)
        {
            yield return HQEnumerable;
            yield break;
        }
        if (FavoriteType is { } type)
            yield return GetRemainingElements(type);
        yield return GetRemainingElements(typeof(Building));

        IEnumerable<FieldElement> GetRemainingElements(Type kind)
        {
            foreach (var element in unit.Field.GetAlivedMapElementsByType(kind))
                yield return element;
        }
    }

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        recalcTime = TRY_RECALC_TIME;
        target = FindBestTarget();
        if (target == null)
        {
            // With nothing left to attack, the excluded elements get another chance in the next
            // search.
            unsuccessfulSet.Clear();
            return null;
        }
        // Read again even if the target stays the same, because its priority may have changed
        // since the last search.
        curPriority = GetPriority(target);
        if (target is MapElement element)
            goalPos = FindShootingCell(element);
        return target;
    }

    private FieldElement? FindBestTarget()
    {
        var best = target;
        // A higher number wins. Without a target, -1 lets the first valid element of priority 0 or
        // more in without a distance check. With a current priority of 3, an element of 2 is
        // skipped, one of 3 must also have a preferable distance, and one of 4 only has to be
        // valid.
        var bestPriority = target == null ? -1 : curPriority;
        var basePriority = target == null ? Priorities.IN_RANGE : GetBasePriority(curPriority);
        // If the unit has a target, this value prevents others of the same priority from replacing it.
        var bestDistances = -1;
        if (target != null)
            bestDistances = basePriority == Priorities.TOO_FAR ? 0 : int.MaxValue;

        foreach (var group in GetTargetGroups())
        {
            var hasFound = false;
            foreach (var element in group)
            {
                var priority = GetPriority(element, out var distances);
                if (priority < bestPriority || unsuccessfulSet.Contains(element))
                    continue;
                // The validity check comes last, so it only runs for elements that would otherwise
                // win.
                if (priority == bestPriority && !IsDistancePreferable(distances, bestDistances, basePriority) || !IsValidTarget(element))
                    continue;
                (best, bestPriority, basePriority, bestDistances, hasFound) = (element, priority, GetBasePriority(priority), distances, true);
            }
            // Leaving here keeps the next group from being enumerated, so a favourite that beats
            // the current target isn't compared with other buildings.
            if (hasFound)
                break;
        }
        return best;
    }

    /// <summary>Returns a reachable cell from which the element is in range, or -1.</summary>
    private int FindShootingCell(MapElement element)
    {
        // Attackers look up the cells around the element in the field's footprints. Defenders, and
        // elements without an entry, use the search around the element's centre below.
        if (unit.BattleSide == BattleSide.Attacker
            && unit.Field.GetOrCreateFieldFootPrints(unit.MaxRange, unit.MinRange, typeof(Building)) is FieldFootPrints footPrints
            && footPrints.Dictionary.TryGetValue(element, out var cells))
        {
            int[] reachable = [.. cells.Where(cell => unit.Field.ReachableMap.IsReachable(unit.MapPosition, cell))];
            // GetClosestIndex returns an index into the array, not a cell, so an empty array has
            // to be handled first.
            return reachable.Length == 0 ? -1 : reachable[unit.Field.Map.GetClosestIndex(unit.MapPosition, reachable)];
        }
        var range = unit.RangeCondition;
        range.Position = element.GetCenterPosition();
        return unit.GetNearestReachableInRange(range, unit.Position);
    }

    private IGridPathFinder? GetAvailableGridPathFinder()
    {
        if (!pathFindersInitialized)
            InitializeGridPathFinders();
        if (favoritePathFinderCache is { HasGoal: true })
            return favoritePathFinderCache;
        return basicPathFinderCache is { HasGoal: true } ? basicPathFinderCache : null;
    }

    private void InitializeGridPathFinders()
    {
        // Set before the early return, so that defenders, whose finders both stay null, don't come
        // back here on each call.
        pathFindersInitialized = true;
        if (unit.BattleSide == BattleSide.Defence)
            return;
        if (FavoriteType is { } type)
        {
            var element = unit.Card.Type.GetPathFinderCardElement();
            favoritePathFinderCache = unit.Field.GetGridPathFinder(unit.MaxRange, unit.MinRange, type, element, unit.JumpWalls);
        }
        basicPathFinderCache = unit.Field.GetGridPathFinder(unit.MaxRange, unit.MinRange, typeof(Building), CardElement.None, unit.JumpWalls);
    }

    /// <summary>
    /// Compares the target with a building that can be hit from the flow field's goal. Only switches if the building has a higher priority, or the
    /// same priority and a shorter path.
    /// </summary>
    protected override void TryFastTarget(VectorFixedPoint2 newPosition)
    {
        if (unit.BattleSide == BattleSide.Defence || target is Unit || GetAvailableGridPathFinder() is not { } finder)
            return;
        var goal = finder.GetDestination(unit.MapPosition, SelfSideUnits);
        if (goal == -1 || (finder as RangeGridPathFinder)?.GetInRangeMapElements(goal) is not { } candidates)
            return;
        if (GetBasePriority(curPriority) == Priorities.TOO_CLOSE)
            return;

        foreach (var candidate in candidates)
        {
            var priority = GetPriority(candidate);
            // Without a target, a building of any priority passes. With one, an equal priority is
            // let through, because the path lengths decide later.
            if ((target != null && priority < curPriority) || candidate == target || candidate is not Building)
                continue;
            var mode = costMode;
            // Applies to this one path search only; the previous mode is restored below because
            // other searches use the same field.
            costMode = CostMode.NotBreakableWall;
            SwitchTargetIfBetter(candidate, priority, goal, SearchPath(unit.OwnWalkCostMap, goal, newPosition));
            costMode = mode;
            // Only the first suitable candidate is examined, which limits the work to one path
            // search per call.
            return;
        }
    }

    private void SwitchTargetIfBetter(MapElement candidate, int priority, int goal, ITwoWayEnumerator<int> newPath)
    {
        // Paths are only compared at equal priority and with a path to compare. In other cases the
        // candidate wins at once, for example with priority 4 against 3, even if its path is
        // longer.
        if (target is MapElement current && priority == curPriority && path != null)
        {
            var shortestPath = GetShortestPath(path, newPath, ref goal, goal, [.. GetFootPrintDict(current)], [.. GetFootPrintDict(candidate)]);
            if (shortestPath == path)
                return;
        }
        (path, target, curPriority) = (newPath, candidate, priority);
    }
}
