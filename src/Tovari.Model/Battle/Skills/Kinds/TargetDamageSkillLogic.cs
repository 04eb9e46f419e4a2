/*
 * Turns one attack of a target unit into area damage, with higher values against weak or specified
 * types. Execution registers PerformDamage as the unit's attack action at once or, if the unit has
 * a projectile type, leaves that to ShotSkilledShell at the next shot. PerformDamage unregisters
 * itself first, so it serves a single hit, and then schedules the damage to the victims.
 */
namespace Tovari;

/// <summary>Makes the next attack of each target unit damage a whole area.</summary>
public class TargetDamageSkillLogic : DamageSkillLogic
{
    /// <summary>Factor, not a percentage, for the damage to units that are weak to the attack.</summary>
    public const int CRITICAL_DAMAGE_RATE = 20;

    /// <summary>Slot of the parameter that changes the maximum height of the projectile. Can be empty.</summary>
    private const int ID_SHELL_HEIGHT = 6;

    /// <summary>
    /// Spend-all skills keep these defaults; a factor of one leaves the damage unchanged whatever
    /// is hit.
    /// </summary>
    private readonly CardFavorite specificType = CardFavorite.Any;
    private readonly FixedPoint specificDamageRate = FixedPoint.ONE;
    private readonly int delayFrame;
    private int range;
    private int damage;

    public TargetDamageSkillLogic(SkillActivation activation) : base(activation)
    {
        (EffectFrame, delayFrame) = (GetValue(ID_X).ToInt(), GetBaseIntValue(ID_C));
        if (skillType.IsSpendAll)
        {
            // Slot A holds the base damage here but the favorite type below, so this branch must
            // return before that slot is converted. The range stays 0 until ApplySpendAllEffect.
            damage = GetValue(ID_A).ToInt();
            return;
        }
        (range, damage) = (GetValue(ID_Y).ToInt(), GetValue(ID_Z).ToInt());
        (specificType, specificDamageRate) = (ChangeFavoriteSkillLogic.ConvertStringToFavorite(skillType.Effects[ID_A]), GetValue(ID_B));
    }

    public override int EffectFrame { get; }

    protected override void ApplySpendAllEffect(FixedPoint amount)
    {
        // Added before the conversion so that fractions count together: 2.5 and 0.5 give 3.
        range = (GetValue(ID_Y) + CalculateSpendAll(ID_Z, amount)).ToInt();
        damage += CalculateSpendAll(ID_B, amount).ToInt();
    }

    protected override void ExecuteForUnit(Unit target)
    {
        if (target.Card.Type.ProjectileType == 0)
        {
            target.AddOverrideAttackAction(PerformDamage);
            return;
        }
        target.ProjectilePositionObservers += ShotSkilledShell;
        if (skillType.Effects[ID_SHELL_HEIGHT].Length > 0)
            target.ChangeShellMaxHeight(skillType.EffectsToFixedPoint[ID_SHELL_HEIGHT]);
    }

    protected override void DestroyForUnit(Unit target)
    {
        if (target.Card.Type.ProjectileType == 0)
            target.RemoveOverrideAttackAction(PerformDamage);
        else
            RemoveProjectileEffect(target);
    }

    /// <summary>
    /// Runs at the shot and again from DestroyForUnit, so both steps must tolerate a repeat.
    /// </summary>
    private void RemoveProjectileEffect(Unit unit)
    {
        unit.ProjectilePositionObservers -= ShotSkilledShell;
        unit.ResetShellMaxHeight();
    }

    /// <summary>Called when the unit fires. Its next hit then damages a whole area.</summary>
    private void ShotSkilledShell(IShell shell, bool isPrime)
    {
        if (shell.OwnerElement is not Unit unit)
            return;
        unit.AddOverrideAttackAction(PerformDamage);
        RemoveProjectileEffect(unit);
        RemovePrimaryEffect(unit);
    }

    private void PerformDamage(Unit unit, FieldElement target)
    {
        unit.RemoveOverrideAttackAction(PerformDamage);
        RemovePrimaryEffect(unit);
        foreach (var victim in GetVictims(target.GetNearestMapPositionFixed(unit.MapPosition), range))
        {
            // Calculated at the hit, although a task applies it. With a damage of 50, the value
            // for a weak victim is 50 * 20 = 1000, or 1500 if a specific rate of 1.5 applies as
            // well.
            var value = (GetDamageRate(unit, victim) * damage).ToInt();
            battlePlayer.Scheduler.AddTask(0, () => victim.TryAcceptDamage(value, unit, owner), delayFrame);
        }
        PlayHitEffect(target, unit);
        Shake(skillType.SecondEffectCondition.ScreenShakeEffectName);
        // Observers get the base damage, without the rates of the individual victims.
        target.DamagedEffectObservers.Execute(unit, DamageEffectStatus.None, damage);
        battlePlayer.Scheduler.AddTask(0, () => RemovePrimaryEffect(unit), 1);
    }

    private FixedPoint GetDamageRate(Unit attacker, FieldElement target)
    {
        var rate = FixedPoint.ONE;
        if (attacker.CheckWeakTypeTarget(target))
            rate *= CRITICAL_DAMAGE_RATE;
        return Unit.CheckFavoriteTargetType(specificType, target) ? rate * specificDamageRate : rate;
    }
}
