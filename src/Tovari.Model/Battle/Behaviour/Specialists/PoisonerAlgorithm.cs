/*
 * Moves a unit from one unpoisoned target to the next. SearchTarget chooses the target, and the
 * base class follows a path to it. For an attacker, Step counts the calls without a path; from
 * MIN_NO_TARGET on, Step and GetDestination hand over to a PoisonerAnyAttackerAlgorithm until a
 * path exists again. Base.Step still runs first each time, so the normal behaviour stays active
 * meanwhile.
 */
namespace Tovari;

/// <summary>
/// Poisons one target after another. An attacker that finds no path for a while follows the flow field to the nearest building and poisons targets in
/// range.
/// </summary>
public class PoisonerAlgorithm(Unit unit) : AStarOrDirectMoveAlgorithm(unit)
{
    // Frames without a path after which an attacker follows the flow field instead.
    private const int MIN_NO_TARGET = 15;

    // Targets to which no path was found. The search for buildings skips them.
    private readonly HashSet<FieldElement> unsuccessfulSet = [];
    /// <summary>
    /// Created when first needed and then kept for later phases without a path.
    /// </summary>
    private PoisonerAnyAttackerAlgorithm? alternativeAlgorithm;
    private int noTargetDuration;

    protected override Units TargetUnits => Enemies;

    public override void DoAbility(FieldElement elem) => unit.PoisonFieldElement(elem);

    /// <summary>
    /// A defender may poison a target again once all attackers and the headquarters are poisoned.
    /// This matches the fallback in SearchTarget.
    /// </summary>
    protected override bool IsTargetable(FieldElement elem) =>
        !elem.IsPoisoned || (unit.BattleSide == BattleSide.Defence && AttackersAndHQ.All(static attacker => attacker.IsPoisoned));

    protected override void OnInvalidPath()
    {
        base.OnInvalidPath();
        if (target != null)
            unsuccessfulSet.Add(target);
        ClearPath();
    }

    protected override void ForceRecalculate()
    {
        if (noTargetDuration >= 1)
        {
            // Calls the base version, because the override would ask the flow field behaviour once
            // the limit is reached. If there is still no path, the counter stays, and so does the
            // alternative; otherwise the unit returns to its normal path.
            base.GetDestination();
            if (path == null)
                return;
            noTargetDuration = 0;
        }
        base.ForceRecalculate();
    }

    public override VectorFixedPoint2 GetDestination() =>
        noTargetDuration >= MIN_NO_TARGET && alternativeAlgorithm != null ? alternativeAlgorithm.GetDestination() : base.GetDestination();

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        var state = base.Step(newPosition, isMoveMapPosition);
        var hasPath = path is { Count: > 0 };
        if (state != AlgorithmState.None && hasPath)
            unsuccessfulSet.Clear();
        if (unit.JumpStartTime != -1)
            return state;
        if (hasPath || unit.BattleSide == BattleSide.Defence)
        {
            noTargetDuration = 0;
            return state;
        }
        // Calls 1 to 14 without a path return the normal state, and the 15th is the first to use
        // the alternative.
        if (++noTargetDuration < MIN_NO_TARGET)
            return state;
        alternativeAlgorithm ??= new PoisonerAnyAttackerAlgorithm(unit);
        return alternativeAlgorithm.Step(newPosition, isMoveMapPosition);
    }

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        if (unit.BattleSide == BattleSide.Defence)
            return AttackersAndHQ.Where(static attacker => !attacker.IsPoisoned).GetNearest(unit.Position) ?? AttackersAndHQ.GetNearest(unit.Position);
        // Attackers turn to enemy units only if no suitable building is left.
        return SearchBuilding(ref goalPos) ?? (FieldElement?)Enemies.Public.Where(static enemy => !enemy.IsPoisoned).GetNearest(unit.Position);
    }

    private MapElement? SearchBuilding(ref int goalPos)
    {
        var field = unit.Field;
        var own = unit.MapPosition;
        // Tells from which cells a building can be hit. A building whose own cell can't be
        // reached, for instance behind walls, still qualifies if such a cell can.
        var footPrints = field.GetOrCreateFieldFootPrints(unit.MaxRange, unit.MinRange, typeof(Building));
        MapElement? nearest = null;
        var best = FixedPoint.MAX_VALUE;
        foreach (var building in field.GetAlivedMapElementsByType(typeof(Building)))
        {
            if (building.IsPoisoned || unsuccessfulSet.Contains(building))
                continue;
            var distance = (building.Position - unit.Position).SqrMagnitude;
            if (distance < best && (field.ReachableMap.IsReachable(own, building.MapPosition) || footPrints.IsReachable(own, building)))
                (nearest, best) = (building, distance);
        }

        // The building's own cell can't serve as the goal here, so the closest reachable cell from
        // which it can be hit does. In the other cases goalPos remains -1.
        if (nearest != null && !field.ReachableMap.IsReachable(own, nearest.MapPosition))
        {
            int[] cells = [.. GetFootPrintDict(nearest).Where(cell => field.ReachableMap.IsReachable(own, cell))];
            goalPos = cells.Length == 0 ? -1 : cells[field.Map.GetClosestIndex(own, cells)];
        }
        return nearest;
    }

    /// <summary>Switches to a building that can be hit from the cell to which the flow field leads, if the path there is shorter.</summary>
    protected override void TryFastTarget(VectorFixedPoint2 newPosition)
    {
        if (target is Unit)
            return;
        var finder = unit.Field.GetGridPathFinder(unit.MaxRange, unit.MinRange, typeof(Building), CardElement.None, unit.JumpWalls);
        if (!finder.HasGoal)
            return;
        var goal = finder.GetDestination(unit.MapPosition, SelfSideUnits);
        if (goal == -1 || (finder as RangeGridPathFinder)?.GetInRangeMapElements(goal) is not { } candidates)
            return;
        if (candidates.Find(element => element is Building { IsPoisoned: false } && element != target) is not { } candidate)
            return;

        // The new path is accepted at once if there is no current map element or path to compare
        // it with. Otherwise it wins only if GetShortestPath returns something other than the
        // current path. Path and target must change together, or the unit would walk to one
        // building and aim at another.
        var newPath = SearchPath(unit.OwnWalkCostMap, goal, newPosition);
        var isBetter = target is not MapElement current
            || path == null
            || GetShortestPath(path, newPath, ref goal, goal, [.. GetFootPrintDict(current)], [.. GetFootPrintDict(candidate)]) != path;
        if (isBetter)
            (path, target) = (newPath, candidate);
    }
}

/// <summary>
/// Movement and choice of targets come from AnyAttackerAlgorithm; only the ability differs.
/// PoisonerAlgorithm calls it directly and remains in charge itself.
/// </summary>
public class PoisonerAnyAttackerAlgorithm(Unit unit) : AnyAttackerAlgorithm(unit)
{
    public override void DoAbility(FieldElement target) => unit.PoisonFieldElement(target);
}
