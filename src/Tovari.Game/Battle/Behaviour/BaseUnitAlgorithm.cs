namespace Tovari;

/// <summary>What nearly all behaviours in battle share: the first target, and the gate to the unit's ability.</summary>
public abstract partial class BaseUnitAlgorithm : Algorithm, Recalculable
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

    public virtual CardFavorite FavoriteTargetType => throw new InvalidOperationException("BaseUnitAlgorithmでは定義されていない");

    public virtual bool IsOverridable => false;

    public virtual bool IsAttacking => State == AlgorithmState.Attack;

    public virtual AlgorithmState State { get; set; }

    public abstract FieldElement? CurrentTarget { get; }

    public virtual bool IsThroughWall => false;

    public bool HasSubAlgorithm => subAlgorithm != null;

    public FieldElement? FirstTargetElem => firstTargetedElem;

    public virtual void Destroy()
    {
    }

    public abstract VectorFixedPoint2 GetDestination();

    public abstract AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition);

    public abstract void DoAbility(FieldElement target);

    public virtual void Recalculate() => RecalculateObservers.Execute();

    public virtual bool IsEnabledEffect(Unit target) => false;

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

    public VectorFixedPoint2 GetFirstTargetPosition() =>
        firstTargetElem?.GetNearestMapPositionFixed(unit.MapPosition) ?? unit.Position;

    public Algorithm AttachSubAlgorithm<T>() where T : SubAlgorithm, new() => throw new NotImplementedException();
}
