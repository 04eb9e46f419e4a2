namespace Tovari;

/// <summary>Lets units pass over traps.</summary>
public partial class InvalidTrapSkillLogic
{
    public enum TrapType
    {
        ALL = 1,
        TRAP_BOMB,
        TRAP_SPRING,
        TRAP_BALL,
        TRAP_AMBUSH,
    }
}
