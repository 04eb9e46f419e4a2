/*
 * Names the effects of a headquarters ability; values follow the order from 0, so append new ones.
 */
namespace Tovari;

public enum HqAbilityLogicType : byte
{
    AttackUp,
    AttackDown,
    MoveUp,
}
