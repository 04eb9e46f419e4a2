namespace Tovari;

/// <summary>Heals its targets once.</summary>
public class HealHpSkillLogic(SkillActivation firing) : SkillLogic(firing)
{
    public override int EffectFrame => 0;

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    protected override void ExecuteForFieldElement(FieldElement target) => target.Heal(null, GetValue(ID_X).ToInt(), true);
}

/// <summary>Heals its targets at regular intervals.</summary>
public class RegeneHpSkillLogic : SkillLogic
{
    private readonly int effectValue;

    public RegeneHpSkillLogic(SkillActivation firing) : base(firing)
    {
        (EffectFrame, effectValue) = (GetValue(ID_X).ToInt(), GetValue(ID_Z).ToInt());
        LogicUpdateSpan = skillType.EffectsToFixedPoint[ID_Y].ToInt();
    }

    public override int EffectFrame { get; }

    protected override int LogicUpdateSpan { get; }

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.REGENE_HP;

    protected override bool LogicUpdateForFieldElement(FieldElement target)
    {
        if (!target.IsAlive)
            return true;
        target.Heal(null, effectValue, false);
        return false;
    }
}

public class RangeRegeneHpSkillLogic(SkillActivation firing) : RegeneHpSkillLogic(firing)
{
    protected override int EffectRange { get; } = firing.SkillType.GetValue(ID_A, firing.Owner!.Level).ToInt();

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    protected override bool IsPlayPrimaryEffect(FieldElement target) => IsOwn(target);

    protected override void ExecuteForUnit(Unit target) =>
        PlaySecondaryEffect(target, target, EffectFrame, FieldElementStatusType.REGENE_HP, SkillEffectType.Append, false);
}
