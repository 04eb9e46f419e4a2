namespace Tovari;

/// <summary>An additional ability of a unit, which is kept when the unit's behaviour is replaced.</summary>
public abstract class SubAlgorithm
{
    protected Algorithm parent = null!;
    protected Unit unit = null!;

    /// <summary>Also registers this object with the field until the unit is destroyed.</summary>
    public virtual void Initialize(Algorithm parent, Unit unit)
    {
        (this.parent, this.unit) = (parent, unit);
        unit.Field.RegisterSubAlgorithm(unit, this);
        unit.DestroyObservers += () => unit.Field.UnregisterSubAlgorithm(unit);
    }

    /// <summary>Called before each step of the behaviour. The result can replace that step.</summary>
    public virtual SubAlgorithmState LogicUpdate() => SubAlgorithmState.None;

    /// <summary>Calls the handler for every unit of either side that leaves the field or changes sides.</summary>
    protected void RegisterOnUnitDead(Action<Unit> action)
    {
        unit.Field.DestroyUnitObservers += action;
        unit.DestroyObservers += () => unit.Field.DestroyUnitObservers -= action;
    }

    protected void RegisterOnDealtDamage(Action<FieldElement> action)
    {
        unit.DealtDamageObservers += action;
        unit.DestroyObservers += () => unit.DealtDamageObservers -= action;
    }
}

public enum SubAlgorithmState : byte
{
    /// <summary>The behaviour decides what the unit does.</summary>
    None,
    /// <summary>The unit stands still in this frame.</summary>
    Stop,
    Attack,
}

/// <summary>Calls <see cref="Unit.Avenge"/> when allies nearby are destroyed or change sides.</summary>
public class AvengerSubAlgorithm : SubAlgorithm
{
    // The square of a distance in cells.
    private static readonly FixedPoint SQR_RANGE = FixedPoint.Create(8 * 8);

    public override void Initialize(Algorithm parent, Unit unit)
    {
        base.Initialize(parent, unit);
        RegisterOnUnitDead(TryAvenge);
    }

    private void TryAvenge(Unit dead)
    {
        if (dead != unit && dead.BattleSide == unit.BattleSide && (dead.Position - unit.Position).SqrMagnitude <= SQR_RANGE)
            unit.Avenge();
    }
}
