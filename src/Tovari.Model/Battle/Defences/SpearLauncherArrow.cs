namespace Tovari;

/// <summary>Flies to the end of its way and looks for attackers as it goes.</summary>
public abstract class SearchingArrow : StraightMove, IShell
{
    private readonly RangeCondition damageRange;

    /// <param name="damageRange">Cells around the arrow.</param>
    /// <param name="speed">Cells a frame.</param>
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

    /// <summary>Each unit that it touches.</summary>
    public ActionWrapper<Unit> DamageObservers { get; set; } = new();

    public FieldElement? TargetElement => null;

    public FieldElement OwnerElement { get; }

    public bool MuteSE => false;

    /// <param name="touched">Those near the arrow, the dead included.</param>
    protected abstract void Touch(IEnumerable<Unit> touched);

    protected void OnGoal()
    {
        HitObservers.Execute(this);
        GoalObservers -= OnGoal;
        LogicUpdateObservers -= OnLogicUpdate;
    }

    private void OnLogicUpdate()
    {
        damageRange.Position = Position3d.ToVector2dRemoveY();
        Touch(field.Units[BattleSide.Attacker].GetInRange(damageRange));
    }
}

/// <summary>Hits the first attacker that it touches, and flies on without harm.</summary>
public class SpearLauncherArrow(
    Field field, FieldElement unit, VectorFixedPoint3 source, VectorFixedPoint3 destination, int damageRange, FixedPoint speed)
    : SearchingArrow(field, unit, source, destination, damageRange, speed)
{
    protected override void Touch(IEnumerable<Unit> touched)
    {
        if (touched.FirstOrDefault(static unit => unit.IsAlive) is not { } first)
            return;
        DamageObservers.Execute(first);
        OnGoal();
    }
}

/// <summary>Pierces: it hits every attacker on its way once.</summary>
public class BallistaArrow(
    Field field, FieldElement unit, VectorFixedPoint3 source, VectorFixedPoint3 destination, int damageRange, FixedPoint speed)
    : SearchingArrow(field, unit, source, destination, damageRange, speed)
{
    private readonly HashSet<FieldElement> dealDamageElements = [];

    protected override void Touch(IEnumerable<Unit> touched)
    {
        // A copy: whoever falls leaves the side's list.
        foreach (var unit in touched.ToList())
        {
            if (dealDamageElements.Add(unit))
                DamageObservers.Execute(unit);
        }
    }
}
