namespace Tovari;

/// <summary>A special role that rides along with a unit's behaviour and survives its replacement.</summary>
public abstract class SubAlgorithm
{
    protected Algorithm parent = null!;
    protected Unit unit = null!;

    /// <summary>Also enters this object in the field's registry, until the unit dies.</summary>
    public virtual void Initialize(Algorithm parent, Unit unit)
    {
        (this.parent, this.unit) = (parent, unit);
        unit.Field.RegisterSubAlgorithm(unit, this);
        unit.DestroyObservers += () => unit.Field.UnregisterSubAlgorithm(unit);
    }

    /// <summary>Runs before each step of the behaviour, which obeys the answer.</summary>
    public virtual SubAlgorithmState LogicUpdate() => SubAlgorithmState.None;

    /// <summary>Tells of every unit that leaves the field, on either side.</summary>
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
    /// <summary>The behaviour goes on.</summary>
    None,
    /// <summary>The unit holds still in this frame.</summary>
    Stop,
    Attack,
}

/// <summary>Grows stronger when others of its side fall nearby.</summary>
public class AvengerSubAlgorithm : SubAlgorithm
{
    // Cells.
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
