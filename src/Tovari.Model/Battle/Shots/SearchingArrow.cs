namespace Tovari;

/// <summary>An arrow that flies to its destination and hits attackers near its path.</summary>
public abstract class SearchingArrow : StraightMove, IShell
{
    private readonly RangeCondition damageRange;

    /// <param name="damageRange">Maximum distance between the arrow and the units that it hits, in cells.</param>
    /// <param name="speed">In cells per frame.</param>
    protected SearchingArrow(Field field, FieldElement unit, VectorFixedPoint3 source, VectorFixedPoint3 destination, int damageRange, FixedPoint speed)
        : base(field, source, destination, speed, true)
    {
        OwnerElement = unit;
        this.damageRange = new RangeCondition { Position = source.ToVector2dRemoveY(), RangeMax = damageRange };
        LogicUpdateObservers += OnLogicUpdate;
        GoalObservers += OnGoal;
    }

    public ActionWrapper<IShell> HitObservers { get; set; } = new();

    public ActionWrapper<FieldElement> HitElemObservers { get; set; } = new();

    /// <summary>Raised with each unit that the arrow hits.</summary>
    public ActionWrapper<Unit> DamageObservers { get; set; } = new();

    public FieldElement? TargetElement => null;

    public FieldElement OwnerElement { get; }

    public bool MuteSE => false;

    /// <param name="nearbyUnits">The attacker's units near the arrow, including hidden ones.</param>
    protected abstract void HitUnits(IEnumerable<Unit> nearbyUnits);

    protected void OnGoal()
    {
        HitObservers.Execute(this);
        GoalObservers -= OnGoal;
        LogicUpdateObservers -= OnLogicUpdate;
    }

    private void OnLogicUpdate()
    {
        damageRange.Position = Position3d.ToVector2dRemoveY();
        HitUnits(field.Units[BattleSide.Attacker].GetInRange(damageRange));
    }
}
