/*
 * Keeps a protective state switched on for target units while a skill lasts. The base class turns
 * the start and end of the skill into SetProtected calls with true and false, so a subclass mainly
 * supplies that one switch. Range variants add a radius and set AffectsNearbyUnits, which moves
 * the status display from the primary to the secondary effect.
 */
namespace Tovari;

/// <summary>Protects its target units until the skill ends.</summary>
public abstract class ProtectionSkillLogic(SkillActivation activation, FieldElementStatusType status) : SkillLogic(activation)
{
    /// <summary>
    /// Not readonly, because UndyingSkillLogic lengthens it in ApplySpendAllEffect. EffectFrame
    /// reads it anew on each access and so reflects the longer duration.
    /// </summary>
    protected int effectFrame = activation.SkillType.GetIntValue(ID_X, activation.Owner!.Level);

    public override int EffectFrame => effectFrame;

    /// <summary>None if the skill affects nearby units: it then displays the status with the secondary effect.</summary>
    protected override FieldElementStatusType StatusChangeType => AffectsNearbyUnits ? FieldElementStatusType.NONE : status;

    protected virtual bool AffectsNearbyUnits => false;

    /// <summary>
    /// Called with true from ExecuteForUnit and with false from DestroyForUnit. An override must
    /// undo in the second call what it did in the first, or the state outlives the skill.
    /// </summary>
    protected abstract void SetProtected(Unit target, bool isActive);

    /// <summary>
    /// Without nearby units, every target shows the primary effect. Otherwise only the owner's
    /// units do, and the secondary effect covers all targets.
    /// </summary>
    protected override bool IsPlayPrimaryEffect(FieldElement target) => !AffectsNearbyUnits || BelongsToOwner(target);

    protected override void ExecuteForUnit(Unit target)
    {
        SetProtected(target, true);
        if (AffectsNearbyUnits)
            PlaySecondaryEffect(target, target, EffectFrame, status, SkillEffectType.Append, false);
    }

    protected override void DestroyForUnit(Unit target) => SetProtected(target, false);
}

/// <summary>Prevents units from falling below one hit point.</summary>
public class UndyingSkillLogic(SkillActivation activation) : ProtectionSkillLogic(activation, FieldElementStatusType.UNDYING)
{
    protected override void SetProtected(Unit target, bool isActive) => target.SetUndying(isActive);

    /// <summary>
    /// Extends the duration, not the strength: 300 frames and a calculated bonus of 60 give 360.
    /// </summary>
    protected override void ApplySpendAllEffect(FixedPoint amount) => effectFrame += CalculateSpendAll(ID_Y, amount).ToInt();

    /// <summary>
    /// Ignores attacker and damage; only the target's current undying flag counts.
    /// </summary>
    protected override bool CheckReactionEffect(FieldElement attacker, FieldElement target, int damage) => target.IsUndying;
}

public class RangeUndyingSkillLogic(SkillActivation activation) : UndyingSkillLogic(activation)
{
    protected override int EffectRange { get; } = activation.SkillType.GetValue(ID_Z, activation.Owner!.Level).ToInt();

    protected override bool AffectsNearbyUnits => true;
}

public class StealthSkillLogic(SkillActivation activation) : ProtectionSkillLogic(activation, FieldElementStatusType.STEALTH)
{
    protected override void SetProtected(Unit target, bool isActive) => target.SetUntargetable(isActive);
}

/// <summary>Cures an abnormal state and makes units immune to it.</summary>
public class InvalidAbnormalSkillLogic(SkillActivation activation) : ProtectionSkillLogic(activation, FieldElementStatusType.INVALID_ABNORMAL)
{
    /// <summary>
    /// Effect text that does not name an AbnormalType makes Enum.Parse throw, so the logic cannot
    /// be created.
    /// </summary>
    private readonly AbnormalType invalidType = Enum.Parse<AbnormalType>(activation.SkillType.Effects[ID_Y]);

    protected override void SetProtected(Unit target, bool isActive)
    {
        // Poison is the only state cured here, and only when the protection starts. For other
        // types just the immunity is switched.
        if (isActive && invalidType == AbnormalType.Poison)
            target.CurePoison();
        target.SetInvalidAbnormal(invalidType, isActive, skillType);
    }
}

public class RangeInvalidAbnormalSkillLogic(SkillActivation activation) : InvalidAbnormalSkillLogic(activation)
{
    protected override int EffectRange { get; } = activation.SkillType.GetValue(ID_Z, activation.Owner!.Level).ToInt();

    protected override bool AffectsNearbyUnits => true;
}

/// <summary>Removes the units' weakness to a kind of attack.</summary>
public class InvalidWeakSkillLogic(SkillActivation activation) : ProtectionSkillLogic(activation, FieldElementStatusType.INVALID_WEAK)
{
    /// <summary>
    /// The same instance must go to SetInvalidWeak and RemoveInvalidWeak, so it is created once per
    /// skill and shared by its targets.
    /// </summary>
    private readonly WeakTypeStatus targetWeakTypeStatus = new() { WeakType = Enum.Parse<WeakType>(activation.SkillType.Effects[ID_Y]) };

    protected override void SetProtected(Unit target, bool isActive)
    {
        if (isActive)
            target.SetInvalidWeak(targetWeakTypeStatus);
        else
            target.RemoveInvalidWeak(targetWeakTypeStatus);
    }

    /// <summary>Returns whether the attack would have done more damage without the skill.</summary>
    protected override bool CheckReactionEffect(FieldElement attacker, FieldElement target, int damage) =>
        target is Unit unit && unit.Card.Type.CheckWeakType(attacker.AttackType) && !attacker.CheckWeakTypeTarget(target);
}

public class RangeInvalidWeakSkillLogic(SkillActivation activation) : InvalidWeakSkillLogic(activation)
{
    /// <summary>
    /// Read directly from the effect value with no level involved, unlike the radius of the other
    /// range variants here.
    /// </summary>
    protected override int EffectRange { get; } = activation.SkillType.EffectsToFixedPoint[ID_Z].ToInt();

    protected override bool AffectsNearbyUnits => true;
}
