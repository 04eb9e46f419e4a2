namespace Tovari;

/// <summary>
/// Goes for one target at a time, on a way of its own or straight through the air, and chooses anew after each use of its
/// ability. Who derives from it says whom to go for.
/// </summary>
public abstract partial class AStarOrDirectMoveAlgorithm : BaseUnitAlgorithm
{
    private const int RECHECK_STEPS = 16;
    private const int HQ_RECHECK_STEPS = 64;
    private const int FAR_RECHECK_STEPS = 128;

    // Cells. Who is farther away is chosen anew less often.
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

    /// <summary>The side in which it looks for targets.</summary>
    protected abstract Units TargetUnits { get; }

    public override void Destroy()
    {
        base.Destroy();
        unit.Field.UnitStealthObservers -= OnUnitStealth;
        unit.Field.UnitUndyingObservers -= OnUnitUndying;
    }

    /// <summary>After its ability it goes on with the same target.</summary>
    protected virtual bool KeepsTarget => false;

    /// <param name="goalPos">A cell to walk to; -1 leaves the choice to the behaviour.</param>
    protected abstract FieldElement? SearchTarget(out int goalPos);

    protected virtual void OnFinishedMotion() => unit.ResetGracePeriod();

    protected virtual bool IsTargetable(FieldElement elem) => true;

    protected bool IsCoveredByCard(Unit u) => (unit.Card.Type.Target & (u.IsFlying ? CardTarget.Air : CardTarget.Surface)) != 0;

    protected virtual bool IsTargetableUnit(Unit u) => IsTargetable(u) && IsCoveredByCard(u);

    protected virtual void OnInvalidPath()
    {
    }

    /// <summary>Units that lose the same target look for the next one in different frames.</summary>
    protected virtual void OnNeedRecalculation() =>
        step = RandomUtils.GetPseudoRandomInt(unit.Position.x.GetRaw(), unit.Position.y.GetRaw(), 0, 15);

    protected virtual void ForceRecalculate()
    {
        ClearPath();
        unit.CalculateDestination();
    }

    /// <summary>A ranged attacker entered a new cell without a target in reach.</summary>
    protected virtual void TryFastTarget(VectorFixedPoint2 newPosition)
    {
    }

    public override void Recalculate()
    {
        // Also those who would keep their target choose anew.
        ClearPath();
        ForceRecalculate();
        base.Recalculate();
    }

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        if (StepSubAlgorithm() is { } ridden)
            return ridden;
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
            if (target is Unit other && !IsAttacking && IsTimeToChooseAnew(other))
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
        return EnterCell(newPosition);
    }

    private bool IsTimeToChooseAnew(Unit other) =>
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

    private AlgorithmState EnterCell(VectorFixedPoint2 newPosition)
    {
        if (!unit.JumpWalls && unit.Field.IsEnabledWall(unit.Field.Map.GetPosFromFixedPointPosition(newPosition)))
        {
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
