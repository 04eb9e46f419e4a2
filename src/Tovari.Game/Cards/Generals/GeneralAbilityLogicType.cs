namespace Tovari;

/// <summary>What an ability does: it calls a skill, or raises a value.</summary>
public enum GeneralAbilityLogicType : byte
{
    CallCardSkill,
    UnitExpUp,
    UnitAttackUp,
    UnitHpUp,
    UnitCostDown,
    HqHpUp,
    HqAbilityPowerUp,
    HqAbilityRangeUp,
    MaxSkillPowerUp,
    SkillPowerIncrementUp,
    UnitMoveSpeedUp,
    SkillPowerDefaultValueUp,
    SkillPowerDestoryBonus,
    SkillPowerEffectUp,
}
