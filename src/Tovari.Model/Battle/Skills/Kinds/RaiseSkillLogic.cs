/*
 * Raises one stat of target units for a limited number of frames. Subclasses pass duration, amount
 * and displayed status to the base constructor, then choose the stat and the add or multiply mode
 * in ExecuteForUnit by calling Raise. Nothing here takes a raise back when the skill is destroyed;
 * the frame count handed over is its only limit. Range variants pass NONE as status and show the
 * real one on each unit through the secondary effect.
 */
namespace Tovari;

/// <summary>Temporarily raises one stat of each target unit.</summary>
public abstract class RaiseSkillLogic(SkillActivation activation, int effectFrame, int amount, FieldElementStatusType status) : SkillLogic(activation)
{
    /// <summary>
    /// Set from the constructor parameter of the same name, which this field hides inside the
    /// methods; Raise therefore reads the field.
    /// </summary>
    protected readonly int amount = amount;

    public override int EffectFrame => effectFrame;

    protected override FieldElementStatusType StatusChangeType => status;

    /// <summary>
    /// The same amount means a factor with Mul and a summand with Add, so the type must suit how
    /// the subclass's effect values are written.
    /// </summary>
    protected void Raise(RaisableValue value, RaisableValue.RaiseType type, int frames) =>
        value.Raise(type, amount, frames, Raiser.Type.Skill, CanInvalidSkill, skillType);

    /// <summary>Displays the secondary effect on a target. Used by skills whose primary effect appears only on the owner's units.</summary>
    protected void PlaySecondaryStatusEffect(Unit target, FieldElementStatusType statusType) =>
        PlaySecondaryEffect(target, target, EffectFrame, statusType, SkillEffectType.Append, false);

    /// <summary>
    /// Static because subclasses call it in the arguments of the base constructor, where no
    /// instance can be used yet. The activation must have an owner, whose level selects the value.
    /// </summary>
    protected static FixedPoint GetParameter(SkillActivation activation, int slot) => activation.SkillType.GetValue(slot, activation.Owner!.Level);
}

/// <summary>
/// The amount is parsed straight from the effect text, so it does not change with the level and
/// must be a whole number; other text makes int.Parse throw. The status parameter lets the range
/// variant suppress the primary display.
/// </summary>
public class AttackSpeedUpSkillLogic(SkillActivation activation, FieldElementStatusType status = FieldElementStatusType.ATTACK_SPEED_UP)
    : RaiseSkillLogic(activation, GetParameter(activation, ID_X).ToInt(), int.Parse(activation.SkillType.Effects[ID_Y]), status)
{
    /// <summary>
    /// Passes the full duration, whereas the other stats raised here get RemainingEffectFrame.
    /// </summary>
    protected override void ExecuteForUnit(Unit target) => Raise(target.AbilitySpeedValue, RaisableValue.RaiseType.Mul, EffectFrame);

    protected override void OnAttackHit(FieldElement attacker, FieldElement target) => PlayHitEffect(target, attacker);
}

public class RangeAttackSpeedUpSkillLogic(SkillActivation activation) : AttackSpeedUpSkillLogic(activation, FieldElementStatusType.NONE)
{
    protected override int EffectRange { get; } = GetParameter(activation, ID_Z).ToInt();

    protected override bool IsPlayPrimaryEffect(FieldElement target) => BelongsToOwner(target);

    protected override void ExecuteForUnit(Unit target)
    {
        base.ExecuteForUnit(target);
        PlaySecondaryStatusEffect(target, FieldElementStatusType.ATTACK_SPEED_UP);
    }

    /// <summary>
    /// Deliberately empty: it switches off the hit effect inherited from AttackSpeedUpSkillLogic.
    /// </summary>
    protected override void OnAttackHit(FieldElement attacker, FieldElement target)
    {
    }
}

public class DefenceUpSkillLogic(SkillActivation activation, FieldElementStatusType status = FieldElementStatusType.ADD_DEFENCE_UP)
    : RaiseSkillLogic(activation, activation.SkillType.GetIntValue(ID_X, activation.Owner!.Level), GetParameter(activation, ID_Y).ToInt(), status)
{
    /// <summary>
    /// Added to the stat, for no more frames than the skill has left.
    /// </summary>
    protected override void ExecuteForUnit(Unit target) => Raise(target.AbilityDefenceValue, RaisableValue.RaiseType.Add, RemainingEffectFrame);

    /// <summary>Returns whether the attack has done no more than the minimum damage.</summary>
    protected override bool CheckReactionEffect(FieldElement attacker, FieldElement target, int damage) => damage < 2;
}

public class RangeDefenceUpSkillLogic(SkillActivation activation) : DefenceUpSkillLogic(activation, FieldElementStatusType.NONE)
{
    protected override int EffectRange { get; } = GetParameter(activation, ID_Z).ToInt();

    protected override bool IsPlayPrimaryEffect(FieldElement target) => BelongsToOwner(target);

    protected override void ExecuteForUnit(Unit target)
    {
        // The base call applies the raise; the next one only displays it, since the status given
        // to the constructor is NONE.
        base.ExecuteForUnit(target);
        PlaySecondaryStatusEffect(target, FieldElementStatusType.ADD_DEFENCE_UP);
    }
}

public class MaxRangeUpSkillLogic(SkillActivation activation)
    : RaiseSkillLogic(activation, GetParameter(activation, ID_X).ToInt(), GetParameter(activation, ID_Y).ToInt(), FieldElementStatusType.ATTACK_RANGE_UP)
{
    protected override void ExecuteForUnit(Unit target) => Raise(target.AbilityRangeValue, RaisableValue.RaiseType.Add, RemainingEffectFrame);
}

/// <summary>Raises the attack of its target units, not their attack range.</summary>
public class RangeAttackUpSkillLogic(SkillActivation activation)
    : RaiseSkillLogic(activation, GetParameter(activation, ID_X).ToInt(), GetParameter(activation, ID_Y).ToInt(), FieldElementStatusType.NONE)
{
    protected override int EffectRange { get; } = GetParameter(activation, ID_Z).ToInt();

    protected override bool IsPlayPrimaryEffect(FieldElement target) => BelongsToOwner(target);

    protected override void ExecuteForUnit(Unit target)
    {
        // Multiplies, so stronger units gain more in absolute terms than with the additive raises
        // for defence and range.
        Raise(target.AbilityValue, RaisableValue.RaiseType.Mul, RemainingEffectFrame);
        PlaySecondaryStatusEffect(target, FieldElementStatusType.MUL_ATTACK_UP);
    }
}
