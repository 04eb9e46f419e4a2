namespace Tovari;

public enum SpellLogicType : byte
{
    Heal,
    Rage,
    Flare,
    AttackReinforcementCastle,
    Freeze,
    Jump,
}
