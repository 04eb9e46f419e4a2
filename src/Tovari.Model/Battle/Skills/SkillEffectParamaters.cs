namespace Tovari;

public interface ISkillEffectParamaters
{
    SkillEffectConditionInterface? Condition { get; set; }

    /// <summary>Whether the skill was already used before in this battle.</summary>
    bool IsReused { get; set; }
}

/// <summary>
/// Event data for views: which effect of a skill to display on an element, and how. Handlers must not keep the object, because it is reused
/// for the next event.
/// </summary>
public class SkillEffectParamaters : ISkillEffectParamaters
{
    /// <summary>The element that caused the effect; null for none. One-shot effects that can be rotated point away from it.</summary>
    public FieldElement? Attacker { get; set; }

    public SkillEffectConditionInterface? Condition { get; set; }

    /// <summary>Duration of the lasting effect, in frames; 0 if there is only a one-shot effect.</summary>
    public int RemoveDelayFrame { get; set; }

    /// <summary>The status that the effect represents. One-shot effects aren't displayed if the element already has this status.</summary>
    public FieldElementStatusType StatusType { get; set; }

    /// <summary>Whether the effect starts without waiting for the end of a cut-in.</summary>
    public bool IsDirectPlay { get; set; }

    /// <summary>Whether the effect is placed like a hit: with a random offset and, on a building, at the cell nearest to the attacker.</summary>
    public bool IsAppendAsHitEffect { get; set; }

    /// <summary>Returns whether damage triggers the reaction effect. The parameters are attacker, target and damage.</summary>
    public Func<FieldElement, FieldElement, int, bool>? CheckReactionEffect { get; set; }

    /// <summary>Type of the one-shot effect. <see cref="SkillEffectType.AttackHit"/> is displayed together with a hit on the element.</summary>
    public SkillEffectType AppendType { get; set; }

    public bool IsReused { get; set; }
}

/// <summary>The status that an effect represents.</summary>
public enum FieldElementStatusType
{
    NONE,
    HQ_RAISE,
    BRANCH_SPECIAL,
    ADD_ATTACK_UP,
    MUL_ATTACK_UP,
    MOVE_SPEED_UP,
    ATTACK_RANGE_UP,
    CURE_ABNORMAL_BUFFER,
    CURE_ABNORMAL,
    CHANGE_FAVORITE,
    INVALID_TRAP,
    MANA_STEAL,
    REGENE_HP,
    STOPPER,
    STOP,
    POISON,
    TARGET_DAMAGE,
    ADD_DEFENCE_UP,
    INVALID_WEAK,
    ASSAULT_RANGE_DAMAGE,
    SIDE_CHANGER,
    STEALTH,
    UNDYING,
    ALL_CONSUMPTION_DAMAGE,
    TARGET_RANGE_UP,
    ATTACK_SPEED_UP,
    HEAL,
    BERSERK,
    CAVALAY,
    CAVALAY_SECOND,
    INVALID_BUFF,
    INVALID_ABNORMAL,
}

/// <summary>The screen shake while reinforcements march in. The number of their units by branch determines the sounds.</summary>
public readonly record struct ShakeOwnerFromSummonUnitSkill(
    string ShakeName, int DurationByGameTime, Dictionary<CardBranch, int> BranchCounts) : IScreenShakeOwner;
