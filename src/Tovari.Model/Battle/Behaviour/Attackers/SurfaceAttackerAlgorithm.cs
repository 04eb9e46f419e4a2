namespace Tovari;

/// <summary>
/// Walks along a flow field, which many units share. Attacks targets in range and walls on the path, and chases enemy units that come near. Ignores
/// enemy units if <see cref="attackUnits"/> is false.
/// </summary>
/// <typeparam name="T">The preferred kind of map element.</typeparam>
public abstract class SurfaceAttackerAlgorithm<T>(Unit unit) : BaseUnitAlgorithm(unit), IResetPathFinderAlgorithm where T : MapElement
{
    private const int CHASE_RANGE = 8;

    // Frames between two searches for targets while the unit walks within one cell. It also searches when it walks into another cell.
    private const int FRAMES_BETWEEN_CHECKS = 20;

    // Pause of a unit that is missing from the list of units on its cell.
    private const int WAITING_FRAMES_OF_LOST_UNIT = 5;

    private readonly RangeCondition chaseRange = new() { RangeMax = CHASE_RANGE };

    protected bool attackUnits = true;

    private MapElement? nearestInRangeMapElementCache;
    private int nearestInRangeCachePos = -1;
    protected MapElement? attackTargetMapElement;
    private int framesToCheck;
    private int framesToSleep;
    private int gridVersion = -1;
    protected Wall? wall;
    private AStar? forEnemyTarget;

    /// <summary>Chases one enemy unit.</summary>
    public class AStar(Unit unit, Unit target) : AStarOrDirectMoveAlgorithm(unit)
    {
        private readonly Unit unitTarget = target;

        public Unit Target => unitTarget;

        public override FieldElement? CurrentTarget => unitTarget;

        protected override Units TargetUnits => Enemies;

        protected override bool IsMoveNearestReachable => false;

        public override void DoAbility(FieldElement elem) => unit.Attack(elem);

        protected override FieldElement? SearchTarget(out int goalPos)
        {
            goalPos = -1;
            return unitTarget;
        }
    }

    public override bool IsOverridable => true;

    public override FieldElement? CurrentTarget => forEnemyTarget != null ? forEnemyTarget.CurrentTarget : attackTargetMapElement;

    protected AStar? ForEnemyTarget
    {
        get => forEnemyTarget;
        set
        {
            forEnemyTarget?.Destroy();
            forEnemyTarget = value;
        }
    }

    /// <summary>Returns the shared flow field to follow, or null if there is no goal.</summary>
    public abstract IGridPathFinder? GetAvailableGridPathFinder();

    public abstract void ResetPathFinder();

    /// <summary>Returns a number that changes when the flow field is recalculated.</summary>
    protected abstract int GetGridVersion();

    protected abstract MapElement? GetNearestInRangeMapElement();

    public int GetGridDestination(int pos, Units units) => GetAvailableGridPathFinder()?.GetDestination(pos, units) ?? -1;

    public int GetPath(int pos, Units units) => GetAvailableGridPathFinder()?.GetPath(pos, units) ?? -1;

    protected virtual AStar GetAStarAlgorithm(Unit hunter, Unit target) => new(hunter, target);

    protected virtual Unit? GetTargetUnit()
    {
        chaseRange.Position = unit.Position;
        return Enemies.GetNearestInRangePublic(chaseRange);
    }

    public override void Destroy()
    {
        base.Destroy();
        ForEnemyTarget = null;
    }

    public override void DoAbility(FieldElement target) => unit.Attack(target);

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        if (StepSubAlgorithm() is { } subState)
            return subState;
        if (attackUnits && forEnemyTarget != null)
            return forEnemyTarget.Step(newPosition, isMoveMapPosition);
        if (unit.JumpStartTime != -1)
            return AlgorithmState.Move;
        if (framesToSleep > 0)
        {
            framesToSleep--;
            return AlgorithmState.None;
        }
        if (!isMoveMapPosition && framesToCheck > 0)
        {
            framesToCheck--;
            return AlgorithmState.Move;
        }

        framesToCheck = 0;
        if (attackUnits && FindNearestInRangeEnemy() is { } enemy)
            return Attack(enemy);
        attackTargetMapElement = GetNearestInRangeMapElementUsingCache();
        if (attackTargetMapElement != null)
            return Attack(attackTargetMapElement);
        if (GetGridVersion() != gridVersion)
        {
            SwitchToNewFlowField();
            return AlgorithmState.None;
        }

        UpdateTargetWall(isMoveMapPosition);
        if (wall is { IsAlive: true })
            return Attack(wall);
        wall = null;
        framesToCheck = FRAMES_BETWEEN_CHECKS;
        return AlgorithmState.Move;
    }

    /// <summary>
    /// Returns true while the unit attacks <see cref="attackTargetMapElement"/>, unless <see cref="Step"/> must look for enemy units or run a
    /// <see cref="SubAlgorithm"/>.
    /// </summary>
    public override bool TrySkipStep() =>
        attackTargetMapElement is { IsAlive: true } && unit.CurrentTarget == attackTargetMapElement && subAlgorithm == null
        && (!attackUnits || forEnemyTarget == null && Enemies.Count == 0);

    private AlgorithmState Attack(FieldElement element)
    {
        DoAbilityIfReady(element);
        return AlgorithmState.Attack;
    }

    /// <summary>Switches to the new flow field. Units that share a cell do so at random times.</summary>
    private void SwitchToNewFlowField()
    {
        (nearestInRangeCachePos, wall) = (-1, null);
        var unitCount = SelfSideUnits.GetByPosition(unit.MapPosition).Count;
        if (unitCount == 0)
        {
            LogService.LogWarning(
                $"c == 0 at SurfaceAttackerAlgorithm::Step -- at {unit.MapPosition}, units thinks I am at {SelfSideUnits.WhereIs(unit)}");
            framesToSleep = WAITING_FRAMES_OF_LOST_UNIT;
            return;
        }

        var interval = GetSwitchInterval(unitCount);
        if (RandomUtils.Range(0, interval) == 0)
        {
            gridVersion = GetGridVersion();
            unit.CalculateDestination();
        }
        else
            framesToSleep = RandomUtils.Range(0, interval >> 1);
    }

    /// <summary>
    /// Returns a number n that grows with the number of units on the cell. In each attempt, a unit switches to the new flow field with a probability
    /// of 1/n.
    /// </summary>
    private static int GetSwitchInterval(int unitCount)
    {
        if (unitCount <= 4)
            return unitCount;
        var rest = (unitCount - 4) >> 2;
        return rest <= 6 ? rest + 4 : 10 + ((rest - 6) >> 1);
    }

    private void UpdateTargetWall(bool isMoveMapPosition)
    {
        var hasEnteredCell = unit.IsMove && isMoveMapPosition;
        if (wall is { IsDisabled: false, IsAlive: true } && !hasEnteredCell)
            return;
        wall = SearchTargetWall();
    }

    public override VectorFixedPoint2 GetDestination()
    {
        if (attackUnits && ContinueOrStartChase() is { } chaseDestination)
            return chaseDestination;

        TryTarget(this);
        var next = GetPath(unit.MapPosition, SelfSideUnits);
        if (next == -1)
            return unit.Position;
        var destination = unit.Field.Map.GetFixedPointPositionFromMapPosition(FindCellBehindOpenWalls(next));
        if (framesToCheck > 0 && (destination - unit.Position).SqrMagnitude <= FixedPoint.SMALLEST_FRACTION)
            framesToCheck = 1;
        return destination;
    }

    /// <summary>Returns the next point to walk to in the chase of an enemy unit, or null if the unit chases none.</summary>
    private VectorFixedPoint2? ContinueOrStartChase()
    {
        if (forEnemyTarget != null)
        {
            var destination = forEnemyTarget.GetDestination();
            if (forEnemyTarget is { Path: not null } && forEnemyTarget.Target.IsAlive && forEnemyTarget.Target.BattleSide != unit.BattleSide)
                return destination;
            ForEnemyTarget = null;
        }

        if (GetTargetUnit() is not { } enemy)
            return null;
        TryTarget(enemy);
        ForEnemyTarget = GetAStarAlgorithm(unit, enemy);
        var firstDestination = forEnemyTarget!.GetDestination();
        if (forEnemyTarget.Path is { Count: > 0 })
        {
            // Makes Step treat the flow field as a new one after the chase.
            gridVersion = -1;
            return firstDestination;
        }
        ForEnemyTarget = null;
        return null;
    }

    private int FindCellBehindOpenWalls(int next)
    {
        while (unit.Field.GetMapElement(next) is Wall barrier && (barrier.IsDisabled || unit.JumpWalls))
        {
            var after = GetPath(next, SelfSideUnits);
            if (after == -1)
                break;
            if (after == next)
            {
                LogService.LogWarning("Disabled wall missing path? Is it still not recalculated, or a bug?");
                return unit.MapPosition;
            }
            next = after;
        }
        return next;
    }

    protected MapElement? GetNearestInRangeMapElementUsingCache()
    {
        if (unit.MapPosition == nearestInRangeCachePos && nearestInRangeMapElementCache is null or { IsAlive: true })
            return nearestInRangeMapElementCache;
        nearestInRangeCachePos = unit.MapPosition;
        return nearestInRangeMapElementCache = GetNearestInRangeMapElement();
    }

    /// <summary>Returns the first wall that blocks the path along the flow field within the unit's range, or null.</summary>
    protected Wall? SearchTargetWall()
    {
        if (unit.JumpWalls)
            return null;
        var pos = unit.MapPosition;
        for (var i = 0; i < unit.MaxRange; i++)
        {
            var next = GetPath(pos, SelfSideUnits);
            if (next == pos || next == -1)
                return null;
            if (unit.Field.GetMapElement(next) is Wall { IsDisabled: false } found)
                return found;
            pos = next;
        }
        return null;
    }

    public override void Recalculate()
    {
        (nearestInRangeMapElementCache, nearestInRangeCachePos, attackTargetMapElement) = (null, -1, null);
        (framesToCheck, framesToSleep, gridVersion, wall) = (0, 0, -1, null);
        ForEnemyTarget = null;
        base.Recalculate();
    }

    protected IGridPathFinder FetchFinder(ref IGridPathFinder? finder, Type type) =>
        finder ??= unit.Field.GetGridPathFinder(unit.MaxRange, unit.MinRange, type, CardElement.None, unit.JumpWalls);

    protected MapElement? FindNearestInRange<TElement>(IGridPathFinder finder) where TElement : MapElement =>
        finder is MapElementGridPathFinder shared
            ? shared.GetNearestMapElementInRange(unit.MapPosition)
            : unit.Field.GetNearestMapElement<TElement>(unit.RangeCondition);
}
