/*
 * Restores hit points to a skill's targets, either in one go or in steps. The one-time skill heals
 * in its execute step and has no duration. The regenerating skill heals in its update step, with
 * duration and amount fixed in the constructor. The range variant inherits that healing unchanged
 * and alters only the reach and the way the status is shown.
 */
namespace Tovari;

/// <summary>Heals its targets once.</summary>
public class HealHpSkillLogic(SkillActivation activation) : SkillLogic(activation)
{
    public override int EffectFrame => 0;

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    protected override void ExecuteForFieldElement(FieldElement target) => target.Heal(null, GetValue(ID_X).ToInt(), true);
}

/// <summary>Heals its targets at regular intervals.</summary>
public class RegeneHpSkillLogic : SkillLogic
{
    private readonly int effectValue;

    public RegeneHpSkillLogic(SkillActivation activation) : base(activation)
    {
        (EffectFrame, effectValue) = (GetValue(ID_X).ToInt(), GetValue(ID_Z).ToInt());
        LogicUpdateSpan = skillType.EffectsToFixedPoint[ID_Y].ToInt();
    }

    public override int EffectFrame { get; }

    protected override int LogicUpdateSpan { get; }

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.REGENE_HP;

    /// <summary>
    /// A dead target gets no healing and yields true; a living one is healed by the same
    /// effectValue at every update and yields false.
    /// </summary>
    protected override bool LogicUpdateForFieldElement(FieldElement target)
    {
        if (!target.IsAlive)
            return true;
        target.Heal(null, effectValue, false);
        return false;
    }
}

public class RangeRegeneHpSkillLogic(SkillActivation activation) : RegeneHpSkillLogic(activation)
{
    protected override int EffectRange { get; } = activation.SkillType.GetValue(ID_A, activation.Owner!.Level).ToInt();

    /// <summary>
    /// NONE, because ExecuteForUnit shows REGENE_HP through the secondary effect instead.
    /// </summary>
    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    protected override bool IsPlayPrimaryEffect(FieldElement target) => BelongsToOwner(target);

    protected override void ExecuteForUnit(Unit target) =>
        PlaySecondaryEffect(target, target, EffectFrame, FieldElementStatusType.REGENE_HP, SkillEffectType.Append, false);
}
