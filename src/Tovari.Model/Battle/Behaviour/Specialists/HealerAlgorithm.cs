namespace Tovari;

/// <summary>Heals the target or, if the unit's ability has a radius, the allies around the point that its projectile hits.</summary>
public class HealerAlgorithm(Unit unit) : BuffAlgorithm(unit)
{
    // The ally that the unit prepares to heal. The unit continues even if this ally walks out of range.
    private Unit? activatingUnit;

    public override bool DoAbilityIfReady(FieldElement elem)
    {
        activatingUnit = elem as Unit;
        return base.DoAbilityIfReady(elem);
    }

    public override void DoAbility(FieldElement elem) => unit.ActivateAbility(elem, OnShellHit);

    protected override void OnFinishedMotion()
    {
        base.OnFinishedMotion();
        activatingUnit = null;
    }

    protected override RangeCondition GetActivationRangeCondition(FieldElement elem) => unit.RangeCondition;

    protected override bool IsTargetInRange() => target == activatingUnit || base.IsTargetInRange();

    private void OnShellHit(IShell shell) => DoHeal(shell.Position3d.ToVector2dRemoveY());

    private void DoHeal(VectorFixedPoint2 healPosition)
    {
        if (unit.TargetRange < 1)
        {
            TryHeal(target);
            return;
        }
        var range = new RangeCondition { Position = healPosition, RangeMax = unit.TargetRange };
        foreach (var ally in unit.Field.GetAllInRange(unit.GetAlliedTargets, range))
            TryHeal(ally);
    }

    private void TryHeal(FieldElement? elem)
    {
        if (elem is Unit patient && IsTargetableUnit(patient))
            patient.Heal(unit, unit.AbilityValue.Value, false);
    }
}
