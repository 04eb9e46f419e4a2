namespace Tovari;

public interface ISkillEffectParamaters
{
    SkillEffectConditionInterface? Condition { get; set; }

    /// <summary>The skill was made ready again and fires once more.</summary>
    bool IsReused { get; set; }
}

/// <summary>
/// Tells views which effect of a skill to show on an element, and how. It is written anew for the next notice: read it while
/// being told.
/// </summary>
public class SkillEffectParamaters : ISkillEffectParamaters
{
    /// <summary>Who caused it; the effect turns towards him.</summary>
    public FieldElement? Attacker { get; set; }

    public SkillEffectConditionInterface? Condition { get; set; }

    /// <summary>Frames that the effect lives; 0 for one that only flashes.</summary>
    public int RemoveDelayFrame { get; set; }

    /// <summary>One-shot effects aren't shown for a status that the element has already.</summary>
    public FieldElementStatusType StatusType { get; set; }

    /// <summary>Doesn't wait for the end of a cut-in.</summary>
    public bool IsDirectPlay { get; set; }

    /// <summary>Scattered around the element, like a hit.</summary>
    public bool IsAppendAsHitEffect { get; set; }

    /// <summary>Whether damage (by the first, to the second) shows the reaction effect.</summary>
    public Func<FieldElement, FieldElement, int, bool>? CheckReactionEffect { get; set; }

    /// <summary>Which one-shot effect starts at once.</summary>
    public SkillEffectType AppendType { get; set; }

    public bool IsReused { get; set; }
}

/// <summary>What an effect stands for.</summary>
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

/// <summary>The shake while reinforcements march in: as long as they do, with the sounds of their branches.</summary>
public readonly record struct ShakeOwnerFromSummonUnitSkill(
    string ShakeName, int DurationByGameTime, Dictionary<CardBranch, int> BranchCounts) : IScreenShakeOwner;
