/*
 * Holds the timing and targeting shared by skills that change a stat, while subclasses choose the
 * stat in ApplyEffect. An ordinary skill reaches it from ExecuteForUnit, with the unit as its own
 * source. An enchantment reaches it from OnAttackOrHeal, with the attacker or healer as source.
 * Both go through TryApplyEffect, which checks the branch.
 */
namespace Tovari;

/// <summary>
/// Temporarily raises a stat of its target units. If the skill is an enchantment, it raises the stat of units that they attack or heal instead.
/// </summary>
public abstract class EnchantSkillLogic : SkillLogic
{
    private readonly CardBranch[]? enchantableBranches;
    private int effectFrame;
    private int buffDuration;

    protected EnchantSkillLogic(SkillActivation activation) : base(activation)
    {
        effectFrame = GetIntValue(ID_X);
        effectValue = GetValue(ID_Y).ToInt();
        buffDuration = effectFrame;
        if (!skillType.IsEnchant)
            return;
        // An enchantment's bonus has its own length, independent of the skill's. One given shortly
        // before the skill ends can therefore outlast it.
        buffDuration = GetBaseIntValue(ID_A);
        CardBranchExtension.CreateArrayFrom(skillType.Effects[ID_Z], out enchantableBranches);
    }

    protected int effectValue;

    public override int EffectFrame => effectFrame;

    /// <summary>Duration of a bonus that begins now, in frames.</summary>
    protected int BuffDuration => skillType.IsEnchant ? buffDuration : GetRemainingFrames(buffDuration);

    protected RaisableValue.RaiseType RaiseType => skillType.IsEnchant ? RaisableValue.RaiseType.Mul : RaisableValue.RaiseType.Add;

    protected abstract void ApplyEffect(Unit target, FieldElement source);

    protected override void ExecuteForUnit(Unit target)
    {
        if (!skillType.IsEnchant)
            TryApplyEffect(target, target);
    }

    protected override void OnAttackOrHeal(FieldElement attacker, FieldElement target, int damage)
    {
        if (skillType.IsEnchant && target is Unit unit)
            TryApplyEffect(attacker, unit);
    }

    /// <summary>
    /// Has to run before the bonuses are applied, as those already given keep their old strength
    /// and length.
    /// </summary>
    protected override void ApplySpendAllEffect(FixedPoint amount)
    {
        effectFrame += CalculateSpendAll(ID_Z, amount).ToInt();
        effectValue += CalculateSpendAll(ID_A, amount).ToInt();
        // Keeps the bonus as long as the extended skill: 300 frames plus 60 gives 360 for both. An
        // enchantment keeps its separate length.
        if (!skillType.IsEnchant)
            buffDuration = effectFrame;
    }

    private void TryApplyEffect(FieldElement source, Unit target)
    {
        // Null lets all branches pass. It is always null for an ordinary skill, because the
        // constructor returns before reading the branches.
        if (enchantableBranches == null || enchantableBranches.Contains(target.Card.Type.Branch))
            ApplyEffect(target, source);
    }
}

public class AttackUpSkillLogic(SkillActivation activation) : EnchantSkillLogic(activation)
{
    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.ADD_ATTACK_UP;

    protected override void ApplyEffect(Unit target, FieldElement source)
    {
        target.AbilityValue.Raise(RaiseType, effectValue, BuffDuration, Raiser.Type.Skill, CanInvalidSkill, skillType);
        // The enchanted unit is not the one that carries the skill, so it gets an effect of its
        // own, as long as its bonus.
        if (skillType.IsEnchant)
            PlaySecondaryEffect(target, source, BuffDuration, StatusChangeType, SkillEffectType.Append, false);
    }

    protected override void OnAttackHit(FieldElement attacker, FieldElement target)
    {
        if (!skillType.IsEnchant)
            PlayHitEffect(target, attacker);
    }
}

public class MoveUpSkillLogic(SkillActivation activation) : EnchantSkillLogic(activation)
{
    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.MOVE_SPEED_UP;

    protected override void ApplyEffect(Unit target, FieldElement source) =>
        target.VelocityValue.Raise(RaiseType, effectValue, BuffDuration, Raiser.Type.Skill, CanInvalidSkill, skillType);
}

public class RangeMoveUpSkillLogic(SkillActivation activation) : MoveUpSkillLogic(activation)
{
    /// <summary>
    /// Read from the activation because an initializer can't use inherited members. It runs before
    /// the base constructor, so the range is already set there. The activation must have an owner.
    /// </summary>
    protected override int EffectRange { get; } = activation.SkillType.GetValue(ID_Z, activation.Owner!.Level).ToInt();

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    /// <summary>
    /// Limits the primary effect to the owner's units, while ExecuteForUnit plays a secondary one
    /// on each unit it handles.
    /// </summary>
    protected override bool IsPlayPrimaryEffect(FieldElement target) => BelongsToOwner(target);

    protected override void ExecuteForUnit(Unit target)
    {
        base.ExecuteForUnit(target);
        PlaySecondaryEffect(target, target, EffectFrame, FieldElementStatusType.MOVE_SPEED_UP, SkillEffectType.Append, false);
    }
}

/// <summary>Temporarily sets the radius in which the attacks of units do damage.</summary>
public class TargetRangeUpSkillLogic(SkillActivation activation) : EnchantSkillLogic(activation)
{
    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.TARGET_RANGE_UP;

    /// <summary>
    /// The value is the radius itself and not an increase, so RaiseType plays no part here.
    /// </summary>
    protected override void ApplyEffect(Unit target, FieldElement source) =>
        target.TargetRangeValue.SetStaticValue(effectValue, BuffDuration, Raiser.Type.Skill, CanInvalidSkill, skillType);

    protected override void OnAttackHit(FieldElement attacker, FieldElement target)
    {
        if (!skillType.IsEnchant)
            PlayHitEffect(target, attacker);
    }
}
