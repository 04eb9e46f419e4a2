namespace Tovari;

[Flags]
public enum DamageEffectStatus
{
    None,
    Critical,

    /// <summary>The element's defence reduced the damage to the minimum.</summary>
    Blocked,
}

/// <summary>Damage, healing and destruction.</summary>
public abstract partial class FieldElement
{
    public const int ACCEPT_DAMAGE_MAX = 99999;
    public const int BLOCKED_DAMAGE_VALUE = 1;

    /// <summary>Frames between fade-out and destruction.</summary>
    public const int INVALID_DESTROY_TIME_FRAME = 500;

    /// <summary>Damages the element. Returns false if the hit is ignored, for example because the element is already destroyed.</summary>
    /// <param name="attackedElement">The attacker; null for none.</param>
    /// <param name="attackedOwner">The card or general whose skill hits; null for none.</param>
    /// <param name="ignoreInvalidDamage">Whether to ignore hits without damage. Otherwise their damage is raised to 1.</param>
    public bool TryAcceptDamage(int damageArg, FieldElement? attackedElement, ISkillLogicOwner? attackedOwner = null,
        bool executeDamageEffect = false, bool executeCriticalEffect = false, bool ignoreInvalidDamage = false,
        bool ignoreDefenceValue = false, bool checkBattleSide = true)
    {
        if (hp < 1 || damageArg <= 0 && ignoreInvalidDamage)
            return false;
        if (IsInvalidDamage())
        {
            InvalidedDamageObservers.Execute();
            return false;
        }
        if (attackedElement != null && checkBattleSide && attackedElement.BattleSide == BattleSide)
            return false;
        AcceptDamageInternal(damageArg, attackedElement, attackedOwner, executeDamageEffect, executeCriticalEffect, ignoreDefenceValue);
        return true;
    }

    /// <summary>Heals the element. The healer's events are raised even if the element can't be healed.</summary>
    /// <param name="attackedElement">The healer; null for none.</param>
    public void Heal(FieldElement? attackedElement, int n, bool isBeforeCutin)
    {
        if (attackedElement != null)
        {
            attackedElement.AttackHitEffectObservers.Execute(attackedElement, this);
            attackedElement.AttackOrHealObservers.Execute(attackedElement, this, n);
        }
        if (!CanHeal() || n < 1)
            return;

        var minHp = GetMinHp();
        var old = hp;
        hp = old + n;
        if (minHp > 0 && old == minHp)
            Field.OnUnitUndying((Unit)this, false);
        hp = Math.Min(hp, MaxHp);
        HealedObservers.Execute(n, isBeforeCutin);
    }

    public bool CanHeal() => poisonDamage <= 0 && hp > 0;

    public virtual void Destroy()
    {
        if (parasiteData != null)
        {
            // The parasite summons its units after the death of its host.
            Field.Scheduler!.AddTask(1, parasiteData.LogicUpdate);
            parasiteData = null;
        }
        if (this is not HQ || hp == 0)
            ExecuteDestroyObservers();
        hp = 0;
        CancelSE();
        ClearObserversOnDestroy();
    }

    private void AcceptDamageInternal(int damage, FieldElement? attacker, ISkillLogicOwner? owner, bool executeDamageEffect,
        bool executeCriticalEffect, bool ignoreDefenceValue)
    {
        if (attacker is { IsAlive: true })
            attacker.DealtDamageObservers.Execute(this);

        var status = executeCriticalEffect ? DamageEffectStatus.Critical : DamageEffectStatus.None;
        if (!ignoreDefenceValue && GetDefenceValue() is >= 1 and var defence)
        {
            damage -= defence;
            if (damage <= BLOCKED_DAMAGE_VALUE)
                status |= DamageEffectStatus.Blocked;
        }
        damage = Math.Clamp(damage, BLOCKED_DAMAGE_VALUE, ACCEPT_DAMAGE_MAX);

        var battlePlayer = Field.BattlePlayer!;
        var lost = LoseHp(damage, attacker, owner);
        battlePlayer.AddDamageScore(attacker, this, lost);
        if (attacker != null)
        {
            attacker.AttackHitEffectObservers.Execute(attacker, this);
            attacker.AttackOrHealObservers.Execute(attacker, this, lost);
        }
        if (hp <= 0 && this is Unit unit)
            CountDeadDefender(battlePlayer.BattleResult, unit);

        DamagedObservers?.Invoke(damage);
        if (attacker != null && executeDamageEffect)
            DamagedEffectObservers.Execute(attacker, status, damage);
        ClearDamagedEffectObservers.Execute();
        if (hp <= 0)
            Destroy();
    }

    /// <summary>
    /// Reduces the hit points and returns the loss. When they reach the minimum, registers a kill or, if the minimum isn't 0, notifies the field that
    /// the unit can't lose more.
    /// </summary>
    private int LoseHp(int damage, FieldElement? attacker, ISkillLogicOwner? owner)
    {
        var minHp = GetMinHp();
        var old = hp;
        if (old <= minHp)
            return 0;

        hp = Math.Max(old - damage, minHp);
        if (hp > minHp)
            return old - hp;
        if (minHp < 1)
            Field.BattlePlayer!.BattleResult.RegisterKill(this, attacker, owner);
        else
            Field.OnUnitUndying((Unit)this, true);
        return old - hp;
    }

    private static void CountDeadDefender(BattleResult result, Unit unit)
    {
        if (unit.BattleUnitType == BattleUnitType.Barrack)
            result.DeadBarrackUnits++;
        else if (unit.BattleUnitType == BattleUnitType.Ambush)
            result.DeadAmbushUnits++;
    }
}
