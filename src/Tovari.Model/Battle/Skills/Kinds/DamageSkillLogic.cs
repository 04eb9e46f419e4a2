namespace Tovari;

/// <summary>Damages defenders and buildings in an area, in the order of their ids.</summary>
public abstract class DamageSkillLogic(SkillActivation activation) : SkillLogic(activation)
{
    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.TARGET_DAMAGE;

    protected FieldElement[] GetVictims(VectorFixedPoint2 centre, int range) =>
        field.GetAllInRange<FieldElement>(GetDamageTarget, new RangeCondition { Position = centre, RangeMax = range });

    /// <summary>Returns the defenders on a cell, then the map element there if it can be attacked.</summary>
    protected IEnumerable<FieldElement> GetDamageTarget(int pos)
    {
        foreach (var defender in field.Units[BattleSide.Defence].GetByPosition(pos))
            yield return defender;
        if (field.GetMapElement(pos) is { } element && !Unit.IsInvalidAttackBuilding(BattleSide.Attacker, element))
            yield return element;
    }
}
