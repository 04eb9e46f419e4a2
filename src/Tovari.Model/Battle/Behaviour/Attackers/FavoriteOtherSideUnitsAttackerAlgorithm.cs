namespace Tovari;

/// <summary>Hunts enemy units on the whole field. Attacks buildings only when it can attack no unit or has no path to the nearest one.</summary>
public class FavoriteOtherSideUnitsAttackerAlgorithm(Unit unit) : FavoriteMapElementAttackerAlgorithm<DefenceBuilding>(unit)
{
    // Frames between two checks for a better target or path.
    private const int RECHECK_STEPS = 16;

    // The unit keeps its target up to this distance beyond its range, in cells. If the target is farther away, the unit selects the nearest enemy.
    private const int EXTRA_TARGET_RANGE = 8;

    private int stepFrame;

    /// <summary>
    /// Hunts one enemy unit. While the hunter stands still or attacks a wall, it searches for a new path every <see cref="RECHECK_STEPS"/> frames.
    /// </summary>
    public class AStarByOtherSideUnitsAttacker(Unit unit, Unit target) : AStar(unit, target)
    {
        private int stepFrame;

        public override void Recalculate()
        {
            stepFrame = 0;
            base.Recalculate();
        }

        public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
        {
            if (++stepFrame % RECHECK_STEPS == 0 && IsStuck())
                Recalculate();
            return State = base.Step(newPosition, isMoveMapPosition);
        }

        private bool IsStuck() => State == AlgorithmState.None || (State == AlgorithmState.Attack && target != null && !IsTargetInRange());
    }

    public override CardFavorite FavoriteTargetType => CardFavorite.OtherSideUnit;

    protected override AStar GetAStarAlgorithm(Unit hunter, Unit target) => new AStarByOtherSideUnitsAttacker(hunter, target);

    protected override Unit? GetTargetUnit()
    {
        if (ForEnemyTarget is { } chaseAlgorithm)
        {
            var range = unit.MaxRange + EXTRA_TARGET_RANGE;
            if ((chaseAlgorithm.Target.Position - unit.Position).SqrMagnitude <= FixedPoint.Create(range * range))
                return chaseAlgorithm.Target;
        }
        return FindNearestEnemy();
    }

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        if (++stepFrame % RECHECK_STEPS == 0)
            UpdateChase();
        if (ForEnemyTarget is { Target.IsAlive: false })
            ForEnemyTarget = null;
        return base.Step(newPosition, isMoveMapPosition);
    }

    /// <summary>Always returns false, because <see cref="Step"/> also looks for enemies on the whole field from time to time.</summary>
    public override bool TrySkipStep() => false;

    private void UpdateChase()
    {
        if (ForEnemyTarget is { } chaseAlgorithm)
        {
            if (!unit.IsInGracePeriod(chaseAlgorithm.Target) && GetTargetUnit() is var other && other != chaseAlgorithm.Target)
                ChaseEnemy(other);
            return;
        }
        var isBusyWithBuildings = State == AlgorithmState.Attack && (attackTargetMapElement != null || wall is { IsAlive: true });
        if (isBusyWithBuildings && GetTargetUnit() is { } enemy)
            ChaseEnemy(enemy);
    }

    /// <param name="enemy">Null to end the current chase.</param>
    private void ChaseEnemy(Unit? enemy)
    {
        Recalculate();
        if (enemy != null)
            ForEnemyTarget = GetAStarAlgorithm(unit, enemy);
    }
}
