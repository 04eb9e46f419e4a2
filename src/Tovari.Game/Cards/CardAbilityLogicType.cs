namespace Tovari;

/// <summary>What a card ability raises.</summary>
public enum CardAbilityLogicType : byte
{
    UnitAbilityUp,
    UnitMoveSpeedUp,
    UnitHpUp,
    UnitSubAbilityUp,
    UnitSkillLevelUp,
    UnitWeakDamageUp,
}
