namespace Tovari;

/// <summary>Raises one stat of each target unit until the skill ends.</summary>
public abstract class RaiseSkillLogic(SkillActivation firing, int effectFrame, int amount, FieldElementStatusType status) : SkillLogic(firing)
{
    protected readonly int amount = amount;

    public override int EffectFrame => effectFrame;

    protected override FieldElementStatusType StatusChangeType => status;

    protected void Raise(RaisableValue value, RaisableValue.RaiseType type, int frames) =>
        value.Raise(type, amount, frames, Raiser.Type.Skill, CanInvalidSkill, skillType);

    /// <summary>Displays the secondary effect on a target. For skills with a range, whose primary effect appears only on the owner's units.</summary>
    protected void ShowOn(Unit target, FieldElementStatusType shown) =>
        PlaySecondaryEffect(target, target, EffectFrame, shown, SkillEffectType.Append, false);

    protected static FixedPoint Value(SkillActivation firing, int slot) => firing.SkillType.GetValue(slot, firing.Owner!.Level);
}

public class AttackSpeedUpSkillLogic(SkillActivation firing, FieldElementStatusType status = FieldElementStatusType.ATTACK_SPEED_UP)
    : RaiseSkillLogic(firing, Value(firing, ID_X).ToInt(), int.Parse(firing.SkillType.Effects[ID_Y]), status)
{
    protected override void ExecuteForUnit(Unit target) => Raise(target.AbilitySpeedValue, RaisableValue.RaiseType.Mul, EffectFrame);

    protected override void OnAttackHit(FieldElement attacker, FieldElement target) => PlayHitEffect(target, attacker);
}

public class RangeAttackSpeedUpSkillLogic(SkillActivation firing) : AttackSpeedUpSkillLogic(firing, FieldElementStatusType.NONE)
{
    protected override int EffectRange { get; } = Value(firing, ID_Z).ToInt();

    protected override bool IsPlayPrimaryEffect(FieldElement target) => IsOwn(target);

    protected override void ExecuteForUnit(Unit target)
    {
        base.ExecuteForUnit(target);
        ShowOn(target, FieldElementStatusType.ATTACK_SPEED_UP);
    }

    protected override void OnAttackHit(FieldElement attacker, FieldElement target)
    {
    }
}

public class DefenceUpSkillLogic(SkillActivation firing, FieldElementStatusType status = FieldElementStatusType.ADD_DEFENCE_UP)
    : RaiseSkillLogic(firing, firing.SkillType.GetIntValue(ID_X, firing.Owner!.Level), Value(firing, ID_Y).ToInt(), status)
{
    protected override void ExecuteForUnit(Unit target) => Raise(target.AbilityDefenceValue, RaisableValue.RaiseType.Add, RemainingEffectFrame);

    /// <summary>Returns whether the defence has absorbed the attack.</summary>
    protected override bool CheckReactionEffect(FieldElement attacker, FieldElement target, int damage) => damage < 2;
}

public class RangeDefenceUpSkillLogic(SkillActivation firing) : DefenceUpSkillLogic(firing, FieldElementStatusType.NONE)
{
    protected override int EffectRange { get; } = Value(firing, ID_Z).ToInt();

    protected override bool IsPlayPrimaryEffect(FieldElement target) => IsOwn(target);

    protected override void ExecuteForUnit(Unit target)
    {
        base.ExecuteForUnit(target);
        ShowOn(target, FieldElementStatusType.ADD_DEFENCE_UP);
    }
}

public class MaxRangeUpSkillLogic(SkillActivation firing)
    : RaiseSkillLogic(firing, Value(firing, ID_X).ToInt(), Value(firing, ID_Y).ToInt(), FieldElementStatusType.ATTACK_RANGE_UP)
{
    protected override void ExecuteForUnit(Unit target) => Raise(target.AbilityRangeValue, RaisableValue.RaiseType.Add, RemainingEffectFrame);
}

public class RangeAttackUpSkillLogic(SkillActivation firing)
    : RaiseSkillLogic(firing, Value(firing, ID_X).ToInt(), Value(firing, ID_Y).ToInt(), FieldElementStatusType.NONE)
{
    protected override int EffectRange { get; } = Value(firing, ID_Z).ToInt();

    protected override bool IsPlayPrimaryEffect(FieldElement target) => IsOwn(target);

    protected override void ExecuteForUnit(Unit target)
    {
        Raise(target.AbilityValue, RaisableValue.RaiseType.Mul, RemainingEffectFrame);
        ShowOn(target, FieldElementStatusType.MUL_ATTACK_UP);
    }
}
