namespace Tovari;

/// <summary>Protects its target units until the skill ends.</summary>
public abstract class ProtectionSkillLogic(SkillActivation firing, FieldElementStatusType status) : SkillLogic(firing)
{
    protected int effectFrame = firing.SkillType.GetIntValue(ID_X, firing.Owner!.Level);

    public override int EffectFrame => effectFrame;

    /// <summary>None for skills with a range: these display the status with the secondary effect.</summary>
    protected override FieldElementStatusType StatusChangeType => IsRange ? FieldElementStatusType.NONE : status;

    protected virtual bool IsRange => false;

    protected abstract void Protect(Unit target, bool on);

    protected override bool IsPlayPrimaryEffect(FieldElement target) => !IsRange || IsOwn(target);

    protected override void ExecuteForUnit(Unit target)
    {
        Protect(target, true);
        if (IsRange)
            PlaySecondaryEffect(target, target, EffectFrame, status, SkillEffectType.Append, false);
    }

    protected override void DestroyForUnit(Unit target) => Protect(target, false);
}

/// <summary>Prevents units from falling below one hit point.</summary>
public class UndyingSkillLogic(SkillActivation firing) : ProtectionSkillLogic(firing, FieldElementStatusType.UNDYING)
{
    protected override void Protect(Unit target, bool on) => target.SetUndying(on);

    protected override void ApplySpendAllEffect(FixedPoint amount) => effectFrame += CalculateSpendAll(ID_Y, amount).ToInt();

    protected override bool CheckReactionEffect(FieldElement attacker, FieldElement target, int damage) => target.IsUndying;
}

public class RangeUndyingSkillLogic(SkillActivation firing) : UndyingSkillLogic(firing)
{
    protected override int EffectRange { get; } = firing.SkillType.GetValue(ID_Z, firing.Owner!.Level).ToInt();

    protected override bool IsRange => true;
}

public class StealthSkillLogic(SkillActivation firing) : ProtectionSkillLogic(firing, FieldElementStatusType.STEALTH)
{
    protected override void Protect(Unit target, bool on) => target.SetUntargetable(on);
}

/// <summary>Cures an abnormal state and makes units immune to it.</summary>
public class InvalidAbnormalSkillLogic(SkillActivation firing) : ProtectionSkillLogic(firing, FieldElementStatusType.INVALID_ABNORMAL)
{
    private readonly AbnormalType invalidType = Enum.Parse<AbnormalType>(firing.SkillType.Effects[ID_Y]);

    protected override void Protect(Unit target, bool on)
    {
        if (on && invalidType == AbnormalType.Poison)
            target.CurePoison();
        target.SetInvalidAbnormal(invalidType, on, skillType);
    }
}

public class RangeInvalidAbnormalSkillLogic(SkillActivation firing) : InvalidAbnormalSkillLogic(firing)
{
    protected override int EffectRange { get; } = firing.SkillType.GetValue(ID_Z, firing.Owner!.Level).ToInt();

    protected override bool IsRange => true;
}

/// <summary>Removes the units' weakness to a kind of attack.</summary>
public class InvalidWeakSkillLogic(SkillActivation firing) : ProtectionSkillLogic(firing, FieldElementStatusType.INVALID_WEAK)
{
    private readonly WeakTypeStatus targetWeakTypeStatus = new() { WeakType = Enum.Parse<WeakType>(firing.SkillType.Effects[ID_Y]) };

    protected override void Protect(Unit target, bool on)
    {
        if (on)
            target.SetInvalidWeak(targetWeakTypeStatus);
        else
            target.RemoveInvalidWeak(targetWeakTypeStatus);
    }

    /// <summary>Returns whether the attack would have done more damage without the skill.</summary>
    protected override bool CheckReactionEffect(FieldElement attacker, FieldElement target, int damage) =>
        target is Unit unit && unit.Card.Type.CheckWeakType(attacker.AttackType) && !attacker.CheckWeakTypeTarget(target);
}

public class RangeInvalidWeakSkillLogic(SkillActivation firing) : InvalidWeakSkillLogic(firing)
{
    protected override int EffectRange { get; } = firing.SkillType.EffectsToFixedPoint[ID_Z].ToInt();

    protected override bool IsRange => true;
}
