/*
 * Keeps a unit registered as a source of one buff type with its side, from construction until its
 * destruction or the end of the behaviour. Subclasses decide in IsEnabledEffect whom it affects.
 */
namespace Tovari;

/// <summary>Base class for units whose mere presence supports their allies.</summary>
public abstract class PassiveBuffAlgorithm : BuffAlgorithm
{
    private readonly BuffType type;
    /// <summary>
    /// Side of the current registration. When the side changes, unit.BattleSide already has the new
    /// value, so Unregister needs this one to find the old entry.
    /// </summary>
    private BattleSide side;

    protected PassiveBuffAlgorithm(Unit unit, BuffType type) : base(unit)
    {
        (this.type, side) = (type, unit.BattleSide);
        SelfSideUnits.AddPassiveBuffUnit(type, unit);
        unit.ChangeBattleSideObservers += OnChangeBattleSide;
        unit.DestroyObservers += Unregister;
    }

    public abstract override bool IsEnabledEffect(Unit target);

    public override void Destroy()
    {
        base.Destroy();
        unit.ChangeBattleSideObservers -= OnChangeBattleSide;
        unit.DestroyObservers -= Unregister;
        Unregister();
    }

    private void OnChangeBattleSide()
    {
        Unregister();
        side = unit.BattleSide;
        SelfSideUnits.AddPassiveBuffUnit(type, unit);
    }

    private void Unregister() => unit.Field.Units[side].RemovePassiveBuffUnit(type, unit);
}
