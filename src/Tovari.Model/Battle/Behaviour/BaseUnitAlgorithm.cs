namespace Tovari;

/// <summary>Base class of nearly all behaviours in battle. Stores the first target and triggers the unit's ability.</summary>
public abstract class BaseUnitAlgorithm : Algorithm, Recalculable
{
    protected readonly Unit unit;

    /// <summary>Whether the first target was determined. This target can be null, and never changes afterwards.</summary>
    protected bool hasTargeted;

    protected SubAlgorithm? subAlgorithm;

    // The first element that this behaviour has aimed at.
    private FieldElement? firstTargetedElem;

    // The first element that this behaviour has selected as its target, even if the unit never gets near it.
    private FieldElement? firstTargetElem;

    protected BaseUnitAlgorithm(Unit unit) => this.unit = unit;

    /// <summary>Raised by <see cref="Recalculate"/>.</summary>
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
    /// Aims at the target, and uses the ability if it is ready. The assault bonus ends when the unit attacks a second element or has
    /// destroyed the first.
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

    /// <summary>Stores the first target. Further calls do nothing.</summary>
    public void TryTarget(FieldElement elem)
    {
        if (hasTargeted)
            return;
        elem.Target();
        (firstTargetElem, hasTargeted) = (elem, true);
    }

    public override VectorFixedPoint2 GetFirstTargetPosition() =>
        firstTargetElem?.GetNearestMapPositionFixed(unit.MapPosition) ?? unit.Position;

    /// <summary>Reuses the <see cref="SubAlgorithm"/> that the unit had under its previous behaviour, if it had one.</summary>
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

    /// <summary>The attacker's units that aren't hidden, then the headquarters.</summary>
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

    /// <summary>Whether the unit can only attack flying units (true) or only walking ones (false); null for both.</summary>
    protected bool? TargetFlyingType => unit.Card.Type.Target == CardTarget.Both ? null : unit.Card.Type.Target == CardTarget.Air;

    /// <summary>Returns the nearest enemy on the whole field that the unit can attack. Enemies that can't lose more hit points come last.</summary>
    protected Unit? FindNearestEnemy()
    {
        var isFlying = TargetFlyingType;
        return Enemies.GetNearestPublic(enemy => isFlying == null || enemy.IsFlying == isFlying, unit.Position, undying: false);
    }

    protected Unit? FindNearestInRangeEnemy() => Enemies is { Count: > 0 } enemies ? enemies.GetNearestInRangePublic(unit.RangeCondition) : null;

    /// <summary>Runs the <see cref="SubAlgorithm"/>. Returns the state that it demands for this frame, or null.</summary>
    protected AlgorithmState? StepSubAlgorithm() => subAlgorithm?.LogicUpdate() switch
    {
        SubAlgorithmState.Attack => AlgorithmState.Attack,
        SubAlgorithmState.Stop => AlgorithmState.None,
        _ => null,
    };

    /// <summary>Stores the first target of a unit that follows a shared flow field: the building to which the field leads.</summary>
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
