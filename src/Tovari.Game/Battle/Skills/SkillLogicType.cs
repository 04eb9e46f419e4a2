/*
 * Names the logic that a SkillType carries. Values are implicit and run from 0 for AttackUp to 27
 * for InvalidAbnormal, so a name inserted in between shifts those after it.
 */
namespace Tovari;

/// <summary>What a skill does.</summary>
public enum SkillLogicType : byte
{
    AttackUp,
    RegeneHp,
    Cure,
    MoveUp,
    InvalidTrap,
    ChangeFavorite,
    RegenMana,
    MultipleLogic,
    SummonUnit,
    RangeDamage,
    RangeAttackUp,
    ManaSteal,
    Stopper,
    MaxRangeUp,
    Assault,
    TargetDamage,
    HealHp,
    InvalidWeak,
    DefenceUp,
    AssaultRangeDamage,
    ChangeBattleSide,
    Stealth,
    Undying,
    SelfDamage,
    Revival,
    TargetRangeUp,
    AttackSpeedUp,
    InvalidAbnormal,
}
