namespace Tovari;

/// <summary>
/// Base class for behaviours in which each unit has its own target. By default, the unit walks there on its own path or flies there directly, uses
/// its ability on the target once, and then selects a target again.
/// </summary>
public abstract partial class AStarOrDirectMoveAlgorithm : BaseUnitAlgorithm
{
    // Frames between two searches for a target. The last two apply on the way to headquarters and to distant enemy units.
    private const int RECHECK_STEPS = 16;
    private const int HQ_RECHECK_STEPS = 64;
    private const int FAR_RECHECK_STEPS = 128;

    // The square of a distance in cells. If its target is an enemy unit farther away, the unit looks less often for a better target.
    private static readonly FixedPoint NEAR_SQR_DISTANCE = FixedPoint.Create(20 * 20);

    protected FieldElement? target;
    protected int step;

    protected AStarOrDirectMoveAlgorithm(Unit unit) : base(unit)
    {
        unit.Field.UnitStealthObservers += OnUnitStealth;
        unit.Field.UnitUndyingObservers += OnUnitUndying;
    }

    public override CardFavorite FavoriteTargetType => CardFavorite.Any;

    public override FieldElement? CurrentTarget => target;

    /// <summary>The units of the side that this unit attacks or supports. Not used at present.</summary>
    protected abstract Units TargetUnits { get; }

    public override void Destroy()
    {
        base.Destroy();
        unit.Field.UnitStealthObservers -= OnUnitStealth;
        unit.Field.UnitUndyingObservers -= OnUnitUndying;
    }

    /// <summary>Whether the unit keeps its target after it has used its ability.</summary>
    protected virtual bool KeepsTarget => false;

    /// <param name="goalPos">The cell to walk to, or -1 if the caller has to select one.</param>
    protected abstract FieldElement? SearchTarget(out int goalPos);

    /// <summary>Called when the unit has used its ability on its target, unless <see cref="KeepsTarget"/> is true.</summary>
    protected virtual void OnFinishedMotion() => unit.ResetGracePeriod();

    protected virtual bool IsTargetable(FieldElement elem) => true;

    protected bool CanCardTarget(Unit u) => (unit.Card.Type.Target & (u.IsFlying ? CardTarget.Air : CardTarget.Surface)) != 0;

    protected virtual bool IsTargetableUnit(Unit u) => IsTargetable(u) && CanCardTarget(u);

    protected virtual void OnInvalidPath()
    {
    }

    /// <summary>Starts the counter at a value that depends on the position, so that not all units search in the same frame.</summary>
    protected virtual void OnNeedRecalculation() =>
        step = RandomUtils.GetPseudoRandomInt(unit.Position.x.GetRaw(), unit.Position.y.GetRaw(), 0, 15);

    protected virtual void ForceRecalculate()
    {
        ClearPath();
        unit.CalculateDestination();
    }

    /// <summary>
    /// Lets derived classes switch to a better target. Called when a walking ranged attacker enters another cell and has no target in range.
    /// </summary>
    protected virtual void TryFastTarget(VectorFixedPoint2 newPosition)
    {
    }

    public override void Recalculate()
    {
        // Also clears the target, because ForceRecalculate doesn't always do so in derived classes.
        ClearPath();
        ForceRecalculate();
        base.Recalculate();
    }

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        if (StepSubAlgorithm() is { } subState)
            return subState;
        if (unit.JumpStartTime != -1)
            return AlgorithmState.Move;

        var found = IsAttackWall(isMoveMapPosition);
        var fallback = found == null ? AlgorithmState.Move : AlgorithmState.None;
        step++;
        if (step % RECHECK_STEPS == 0)
        {
            if (target == null || (path is { Count: 0 } && !unit.IsInGracePeriod(target)))
            {
                ForceRecalculate();
                return fallback;
            }
            if (target is Unit other && !IsAttacking && ShouldSearchAgain(other))
            {
                ForceRecalculate();
                return target != null && IsTargetInRange() ? AlgorithmState.Attack : fallback;
            }
        }

        if (target != null)
        {
            if (!target.IsAlive || !IsTargetable(target))
            {
                ClearPath();
                OnNeedRecalculation();
                return AlgorithmState.None;
            }
            if (IsTargetInRange())
            {
                UseAbility(target);
                return AlgorithmState.Attack;
            }
            if (target is HQ && step % HQ_RECHECK_STEPS == 0)
            {
                ForceRecalculate();
                return fallback;
            }
        }

        if (found != null)
        {
            DoAbilityIfReady(found);
            return AlgorithmState.Attack;
        }
        if (unit.IsFlying || !isMoveMapPosition)
            return AlgorithmState.Move;
        return OnEnterCell(newPosition);
    }

    private bool ShouldSearchAgain(Unit other) =>
        other.BattleSide == unit.BattleSide
        || step % FAR_RECHECK_STEPS == 0
        || (other.GetCenterPosition() - unit.GetCenterPosition()).SqrMagnitude < NEAR_SQR_DISTANCE;

    private void UseAbility(FieldElement elem)
    {
        if (!DoAbilityIfReady(elem) || KeepsTarget)
            return;
        OnFinishedMotion();
        ForceRecalculate();
    }

    private AlgorithmState OnEnterCell(VectorFixedPoint2 newPosition)
    {
        if (!unit.JumpWalls && unit.Field.IsEnabledWall(unit.Field.Map.GetPosFromFixedPointPosition(newPosition)))
        {
            // The unit may cut a wall's corner on the way to a free cell.
            var isBarred = path == null || path.Count == 0 || unit.Field.IsWall(path.Current);
            return isBarred ? AlgorithmState.None : AlgorithmState.Move;
        }
        if (unit.MaxRange > 1 && unit.BattleSide == BattleSide.Attacker)
            TryFastTarget(newPosition);
        return AlgorithmState.Move;
    }

    private void OnUnitStealth(Unit u, int previousPos, int nextPos)
    {
        if (u == target && nextPos == -1)
            ForceRecalculate();
    }

    private void OnUnitUndying(Unit u, int pos)
    {
        if (u == target && u.IsUndying)
            ForceRecalculate();
    }
}
