namespace Tovari;

/// <summary>What nearly all behaviours in battle share: the first target, and the gate to the unit's ability.</summary>
public abstract class BaseUnitAlgorithm : Algorithm, Recalculable
{
    protected readonly Unit unit;

    /// <summary>The first target was chosen, for good. It may be none.</summary>
    protected bool hasTargeted;

    protected SubAlgorithm? subAlgorithm;

    private FieldElement? firstTargetedElem;
    private FieldElement? firstTargetElem;

    protected BaseUnitAlgorithm(Unit unit) => this.unit = unit;

    /// <summary>Run by <see cref="Recalculate"/>.</summary>
    public ActionWrapper RecalculateObservers { get; set; } = new();

    public override CardFavorite FavoriteTargetType => throw new InvalidOperationException("BaseUnitAlgorithmでは定義されていない");

    public override bool IsOverridable => false;

    public override bool IsAttacking => State == AlgorithmState.Attack;

    public override AlgorithmState State { get; set; }

    public override bool IsThroughWall => false;

    public bool HasSubAlgorithm => subAlgorithm != null;

    public override FieldElement? FirstTargetElem => firstTargetedElem;

    public override void Destroy()
    {
    }

    public virtual void Recalculate() => RecalculateObservers.Execute();

    public override bool IsEnabledEffect(Unit target) => false;

    /// <summary>
    /// Aims at the target, and uses the ability if the unit is ready. An assault's bonus lasts as long as the unit keeps to
    /// the first element that it engaged.
    /// </summary>
    public virtual bool DoAbilityIfReady(FieldElement target)
    {
        unit.CurrentTarget = target;
        if (firstTargetedElem == null)
            firstTargetedElem = target;
        else if (firstTargetedElem != target)
            unit.IsAssaultBuffActive = false;
        if (!unit.IsReadyAbility)
            return false;

        TryTarget(target);
        DoAbility(target);
        if (!target.IsAlive)
            unit.IsAssaultBuffActive = false;
        return true;
    }

    /// <summary>Only the first call counts.</summary>
    public void TryTarget(FieldElement elem)
    {
        if (hasTargeted)
            return;
        elem.Target();
        (firstTargetElem, hasTargeted) = (elem, true);
    }

    public override VectorFixedPoint2 GetFirstTargetPosition() =>
        firstTargetElem?.GetNearestMapPositionFixed(unit.MapPosition) ?? unit.Position;

    /// <summary>A unit keeps its rider when its behaviour is replaced.</summary>
    public override Algorithm AttachSubAlgorithm<T>()
    {
        subAlgorithm = unit.Field.TryGetSubAlgorithm(unit);
        if (subAlgorithm == null)
        {
            subAlgorithm = new T();
            subAlgorithm.Initialize(this, unit);
        }
        return this;
    }

    protected Units SelfSideUnits => unit.Field.Units[unit.BattleSide];

    protected Units Enemies => unit.Field.Units[unit.BattleSide.OtherSide()];

    /// <summary>Who attacks the base: all units that can be targeted, then the headquarters.</summary>
    protected IEnumerable<FieldElement> AttackersAndHQ
    {
        get
        {
            foreach (var attacker in unit.Field.Units[BattleSide.Attacker].Public)
                yield return attacker;
            foreach (var hq in HQEnumerable)
                yield return hq;
        }
    }

    protected IEnumerable<FieldElement> HQEnumerable
    {
        get
        {
            if (unit.Field.HQ is { } hq)
                yield return hq;
        }
    }

    /// <summary>Whether the unit reaches only fliers or only walkers; null when it reaches both.</summary>
    protected bool? TargetFlyingType => unit.Card.Type.Target == CardTarget.Both ? null : unit.Card.Type.Target == CardTarget.Air;

    /// <summary>The nearest enemy on the whole field that the unit's card can reach.</summary>
    protected Unit? FindNearestEnemy()
    {
        var isFlying = TargetFlyingType;
        return Enemies.GetNearestPublic(enemy => isFlying == null || enemy.IsFlying == isFlying, unit.Position, undying: false);
    }

    protected Unit? FindNearestInRangeEnemy() => Enemies is { Count: > 0 } enemies ? enemies.GetNearestInRangePublic(unit.RangeCondition) : null;

    /// <summary>The answer of the unit's rider when that decides the frame.</summary>
    protected AlgorithmState? StepSubAlgorithm() => subAlgorithm?.LogicUpdate() switch
    {
        SubAlgorithmState.Attack => AlgorithmState.Attack,
        SubAlgorithmState.Stop => AlgorithmState.None,
        _ => null,
    };

    /// <summary>The first target of units that follow a shared flow field: what stands where the field leads them.</summary>
    protected void TryTarget<T>(SurfaceAttackerAlgorithm<T> algorithm) where T : MapElement
    {
        if (hasTargeted)
            return;
        var goal = algorithm.GetGridDestination(unit.MapPosition, SelfSideUnits);
        if (goal == -1)
            return;
        MapElement? element = null;
        if (unit.MaxRange > 1 && algorithm.GetAvailableGridPathFinder() is MapElementGridPathFinder finder)
            element = finder.GetNearestMapElementInRange(goal);
        element ??= unit.Field.GetMapElement(goal) as Building;
        element?.Target();
        (firstTargetElem, hasTargeted) = (element, true);
    }
}
