/*
 * Gives target units a trap breaker while the protection lasts, and plays an effect on a trap when
 * such a unit reports breaking it. The base class calls SetProtected with true at the start and
 * false at the end, so both branches there must mirror each other.
 */
namespace Tovari;

/// <summary>Lets its target units disarm traps near them.</summary>
public class InvalidTrapSkillLogic : ProtectionSkillLogic
{
    /// <summary>
    /// One object shared by all targets; the same instance is handed to SetTrapBreaker and later to
    /// RemoveTrapBreaker.
    /// </summary>
    private readonly BreakTrapStatus breakTrapStatus;

    public InvalidTrapSkillLogic(SkillActivation activation) : base(activation, FieldElementStatusType.INVALID_TRAP) =>
        breakTrapStatus = new BreakTrapStatus { Range = GetBaseIntValue(ID_Z), TargetTrapType = GetTargetTrapType(Enum.Parse<TrapType>(skillType.Effects[ID_Y])) };

    public enum TrapType
    {
        ALL = 1,
        TRAP_BOMB,
        TRAP_SPRING,
        TRAP_BALL,
        TRAP_AMBUSH,
    }

    protected override int EffectRange => breakTrapStatus.Range;

    protected override void SetProtected(Unit target, bool isActive)
    {
        if (isActive)
        {
            target.SetTrapBreaker(breakTrapStatus, true);
            target.BreakTrapObservers += OnBreakTrap;
            return;
        }
        target.BreakTrapObservers -= OnBreakTrap;
        target.RemoveTrapBreaker(breakTrapStatus);
    }

    /// <summary>
    /// ALL becomes null, meaning no particular type. Enum.Parse also accepts numeric text, so an
    /// effect value of "9" parses without error and only fails here, in the last arm.
    /// </summary>
    private static VKBuildingType? GetTargetTrapType(TrapType type) => type switch
    {
        TrapType.ALL => null,
        TrapType.TRAP_BOMB => VKBuildingType.TrapBomb,
        TrapType.TRAP_SPRING => VKBuildingType.TrapSpring,
        TrapType.TRAP_BALL => VKBuildingType.TrapBall,
        TrapType.TRAP_AMBUSH => VKBuildingType.TrapAmbush,
        _ => throw new ArgumentOutOfRangeException(nameof(type), "Unknown trap type: " + type),
    };

    private void OnBreakTrap(FieldElement trap) =>
        PlaySecondaryAppendEffect(trap, null, FieldElementStatusType.NONE, SkillEffectType.Append, false);
}
