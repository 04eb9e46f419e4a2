/*
 * Gives units a protection, such as stealth or immunity to traps, for the duration of a skill. The
 * base class calls Protect with true when the skill reaches a unit and with false when it is taken
 * back, so an implementation must undo with false what it set with true. Range forms add a search
 * radius and IsRange, which moves the display of the status from the primary to the secondary
 * effect.
 */
namespace Tovari;

/// <summary>Protects its target units for as long as it runs, and takes the protection back with its end.</summary>
public abstract class ProtectionSkillLogic(SkillFiring firing, FieldElementStatusType status) : SkillLogic(firing)
{
    /// <summary>
    /// Not read-only, because UndyingSkillLogic lengthens it when all skill power is spent. The
    /// firing must have an owner, whose level selects the value.
    /// </summary>
    protected int effectFrame = firing.SkillType.GetIntValue(ID_X, firing.Owner!.Level);

    public override int EffectFrame => effectFrame;

    /// <summary>Of the forms that reach others, too, only the owner's units show the skill itself.</summary>
    protected override FieldElementStatusType StatusChangeType => IsRange ? FieldElementStatusType.NONE : status;

    protected virtual bool IsRange => false;

    protected abstract void Protect(Unit target, bool on);

    protected override bool IsPlayPrimaryEffect(FieldElement target) => !IsRange || IsOwn(target);

    protected override void ExecuteForUnit(Unit target)
    {
        Protect(target, true);
        // The primary effect of range forms carries no status, so the secondary one shows it on
        // every target, the owner's units included.
        if (IsRange)
            PlaySecondaryEffect(target, target, EffectFrame, status, SkillEffectType.Append, false);
    }

    protected override void DestroyForUnit(Unit target) => Protect(target, false);
}

/// <summary>Nobody falls below one hit point.</summary>
public class UndyingSkillLogic(SkillFiring firing) : ProtectionSkillLogic(firing, FieldElementStatusType.UNDYING)
{
    protected override void Protect(Unit target, bool on) => target.SetUndying(on);

    /// <summary>
    /// Adds to the base duration: 300 frames and a calculated 120 give 420, which EffectFrame
    /// returns from then on.
    /// </summary>
    protected override void ApplySpendAllEffect(FixedPoint amount) => effectFrame += CalculateSpendAll(ID_Y, amount).ToInt();

    protected override bool CheckReactionEffect(FieldElement attacker, FieldElement target, int damage) => target.IsUndying;
}

public class RangeUndyingSkillLogic(SkillFiring firing) : UndyingSkillLogic(firing)
{
    /// <summary>
    /// An initializer runs before the base constructor, so the range is already set there.
    /// SearchTargetUnits throws for OwnAndOwnAround if it is below 1.
    /// </summary>
    protected override int EffectRange { get; } = firing.SkillType.GetValue(ID_Z, firing.Owner!.Level).ToInt();

    protected override bool IsRange => true;
}

public class StealthSkillLogic(SkillFiring firing) : ProtectionSkillLogic(firing, FieldElementStatusType.STEALTH)
{
    protected override void Protect(Unit target, bool on) => target.SetUntargetable(on);
}

/// <summary>Cures an abnormal state and keeps it away.</summary>
public class InvalidAbnormalSkillLogic(SkillFiring firing) : ProtectionSkillLogic(firing, FieldElementStatusType.INVALID_ABNORMAL)
{
    /// <summary>
    /// Enum.Parse throws while the skill logic is being created if the slot names no AbnormalType.
    /// </summary>
    private readonly AbnormalType invalidType = Enum.Parse<AbnormalType>(firing.SkillType.Effects[ID_Y]);

    protected override void Protect(Unit target, bool on)
    {
        // Other types are only passed on to SetInvalidAbnormal. Without the check of the flag, the
        // end of the skill would cure poison, too.
        if (on && invalidType == AbnormalType.Poison)
            target.CurePoison();
        target.SetInvalidAbnormal(invalidType, on, skillType);
    }
}

public class RangeInvalidAbnormalSkillLogic(SkillFiring firing) : InvalidAbnormalSkillLogic(firing)
{
    protected override int EffectRange { get; } = firing.SkillType.GetValue(ID_Z, firing.Owner!.Level).ToInt();

    protected override bool IsRange => true;
}

/// <summary>Traps near the units are disarmed.</summary>
public class InvalidTrapSkillLogic : ProtectionSkillLogic
{
    private readonly BreakTrapStatus breakTrapStatus;

    /// <summary>
    /// The status is assigned after the base constructor, because it needs skillType. Until then,
    /// reading EffectRange would fail on null.
    /// </summary>
    public InvalidTrapSkillLogic(SkillFiring firing) : base(firing, FieldElementStatusType.INVALID_TRAP) =>
        breakTrapStatus = new BreakTrapStatus { Range = GetPlainInt(ID_Z), TargetTrapType = GetTargetTrapType(Enum.Parse<TrapType>(skillType.Effects[ID_Y])) };

    /// <summary>
    /// The names are parsed from slot Y, so renaming a member breaks skill data that uses it.
    /// </summary>
    public enum TrapType
    {
        ALL = 1,
        TRAP_BOMB,
        TRAP_SPRING,
        TRAP_BALL,
        TRAP_AMBUSH,
    }

    protected override int EffectRange => breakTrapStatus.Range;

    protected override void Protect(Unit target, bool on)
    {
        if (on)
        {
            target.SetTrapBreaker(breakTrapStatus, true);
            target.BreakTrapObservers += OnBreakTrap;
            return;
        }
        target.BreakTrapObservers -= OnBreakTrap;
        target.RemoveTrapBreaker(breakTrapStatus);
    }

    /// <summary>
    /// Null stands for all types. Enum.Parse also accepts undefined numbers, so a slot with 9 gets
    /// past it and throws only here.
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

/// <summary>The units no longer fear a kind of attack.</summary>
public class InvalidWeakSkillLogic(SkillFiring firing) : ProtectionSkillLogic(firing, FieldElementStatusType.INVALID_WEAK)
{
    /// <summary>
    /// Shared by all targets; RemoveInvalidWeak gets the same instance as SetInvalidWeak.
    /// </summary>
    private readonly WeakTypeStatus targetWeakTypeStatus = new() { WeakType = Enum.Parse<WeakType>(firing.SkillType.Effects[ID_Y]) };

    protected override void Protect(Unit target, bool on)
    {
        if (on)
            target.SetInvalidWeak(targetWeakTypeStatus);
        else
            target.RemoveInvalidWeak(targetWeakTypeStatus);
    }

    /// <summary>The blow would have hurt more.</summary>
    protected override bool CheckReactionEffect(FieldElement attacker, FieldElement target, int damage) =>
        target is Unit unit && unit.Card.Type.CheckWeakType(attacker.AttackType) && !attacker.CheckWeakTypeTarget(target);
}

public class RangeInvalidWeakSkillLogic(SkillFiring firing) : InvalidWeakSkillLogic(firing)
{
    /// <summary>
    /// Unlike in the other range forms, the owner's level has no influence on the radius.
    /// </summary>
    protected override int EffectRange { get; } = firing.SkillType.EffectsToFixedPoint[ID_Z].ToInt();

    protected override bool IsRange => true;
}
