namespace Tovari;

/// <summary>
/// Statuses of the unit, and those that it causes for others. Statuses that can have several sources at a time are counted:
/// each call with true needs one with false.
/// </summary>
public partial class Unit
{
    private const int POISON_TICKS = 999;

    private int untargetable;
    private int executingFountainAroundUnit;

    /// <summary>Whether buffs were cancelled. <see cref="LogicUpdate"/> then raises <see cref="InvalidBuffEffectObservers"/>.</summary>
    private bool isNeedInvalidBuffEffect;

    /// <summary>Whether the unit is hidden, so that enemies can't aim at it.</summary>
    public bool IsUntargetable => untargetable > 0;

    /// <summary>Whether the unit is near an active fountain, which prevents some buffs and changes of sides.</summary>
    public bool IsExistsExecutingFountainAroundUnit => executingFountainAroundUnit > 0;

    public HashSet<BreakTrapStatus> BreakTrapStatusSet { get; set; } = [];

    public static bool IsUnitUndying(Unit unit) => unit.undying > 0;

    public static bool IsUnitUntargetable(Unit unit) => unit.IsUntargetable;

    /// <summary>Returns whether the count has changed from or to 0.</summary>
    public static bool DoReferenceCount(ref int val, bool increment) => increment ? val++ == 0 : val-- == 1;

    public void SetUndying(bool isActive)
    {
        if (DoReferenceCount(ref undying, isActive) && hp == 1)
            Field.OnUnitUndying(this, isActive);
    }

    public void SetUntargetable(bool isActive)
    {
        if (DoReferenceCount(ref untargetable, isActive))
            Field.OnUnitStealth(this, isActive);
    }

    public void SetExecutingFountainAroundUnit(bool isActive) => DoReferenceCount(ref executingFountainAroundUnit, isActive);

    /// <param name="checkInvalidTrap">Whether nearby traps check the unit again in this frame.</param>
    public void SetTrapBreaker(BreakTrapStatus status, bool checkInvalidTrap)
    {
        BreakTrapStatusSet.Add(status);
        if (checkInvalidTrap)
            Field.BattlePlayer!.RegisterMovedUnit(this);
    }

    public void RemoveTrapBreaker(BreakTrapStatus status) => BreakTrapStatusSet.Remove(status);

    /// <summary>Stops the element with the unit's ability. The unit's behaviour releases it later.</summary>
    public void StopFieldElement(FieldElement fieldElement) => ActivateAbility(fieldElement, element =>
    {
        if (element.IsAlive)
            element.Stop(true, -1);
        CalculateDestination();
    });

    /// <summary>Raises <see cref="SpecialBuffObservers"/> after the unit has stopped others.</summary>
    public void StopFieldObservers(FieldElement mainTarget)
    {
        if (!IsDead)
            InvokeSpecialBuff(true, mainTarget.GetNearestMapPositionFixed(MapPosition), GetAbilityIncreasedTargetRange());
    }

    public void InvokeSpecialBuff(bool isActive, VectorFixedPoint2 pos, int size) => SpecialBuffObservers.Execute(isActive, pos, size);

    public void PoisonFieldElement(FieldElement fieldElement) => ActivateAbility(fieldElement, element =>
    {
        AttackInternal(element);
        if (element.IsAlive)
            element.Poison(POISON_TICKS, SubAbilityValue);
        if (element is not Wall)
            CalculateDestination();
    });

    /// <summary>Makes the allies around the target stronger and faster.</summary>
    public void RaiseRage(Unit target) => RaiseStatAndSpeedAround(target, static unit => unit.AbilityValue);

    /// <summary>Makes the allies around the target attack more often and walk faster.</summary>
    public void RaiseAttackSpeed(Unit target) => RaiseStatAndSpeedAround(target, static unit => unit.AbilitySpeedValue);

    public void RaiseActionAroundTarget(Unit target, Func<Unit, bool> targetCondition, Action<Unit> raiseAction)
    {
        var allies = Field.Units[battleSide];
        foreach (var unit in Field.GetAllInRange(pos => allies.GetByPosition(pos).Where(targetCondition), CreateArea(target.position, TargetRange)))
            raiseAction(unit);
        if (!IsDead)
            AttackAreaObservers?.Invoke(this);
    }

    /// <summary>Removes all timed changes of the unit's stats, except <see cref="SpecificAttackValue"/>.</summary>
    public void RemoveBuffs()
    {
        AbilityValue.Reset();
        AbilitySpeedValue.Reset();
        VelocityValue.Reset();
        AbilityRangeValue.Reset();
        AbilityDefenceValue.Reset();
        TargetRangeValue.Reset();
    }

    /// <summary>Cancels all buffs that can be cancelled. A charmed unit returns to its previous side.</summary>
    public void InvalidBuffs()
    {
        branchAbility.OnInvalidBuff(this);
        AbilityValue.InvalidBuff();
        AbilitySpeedValue.InvalidBuff();
        VelocityValue.InvalidBuff();
        AbilityRangeValue.InvalidBuff();
        AbilityDefenceValue.InvalidBuff();
        TargetRangeValue.InvalidBuff();
        SpecificAttackValue.InvalidBuff();
        if (!canInvalidSideChange)
            return;
        isNeedInvalidBuffEffect = true;
        if (!EnqueuedSideChange)
            EnqueueSideChangeUnchecked(battleSide.OtherSide(), 0, false);
    }

    public void SetNeedInvalidBuffEffect(bool isActive) => isNeedInvalidBuffEffect = isActive;

    public bool IsEnabledPassiveBuff(Unit target) => algorithm.IsEnabledEffect(target);

    private void RaiseStatAndSpeedAround(Unit target, Func<Unit, RaisableValue> getValue) => ActivateAbility(target, (FieldElement element) =>
        RaiseActionAroundTarget((Unit)element, static unit => unit.type.IsBuffTarget() && !unit.IsFlying, unit =>
        {
            Raise(getValue(unit), AbilityValue.Value);
            // The bonus is an absolute speed, but Raise takes a percentage.
            Raise(unit.VelocityValue, SubAbilityValue * 100 / unit.VelocityValue.BaseValue);
        }));

    private static void Raise(RaisableValue value, int percentage) =>
        value.Raise(RaisableValue.RaiseType.Mul, percentage, COMMON_BUFF_DURATION, Raiser.Type.Ability, true, null);

    private void OnDamaged(int damage) => branchAbility.OnDamaged(this, damage);

    private void OnHealed(int heal, bool isBeforeCutin) => branchAbility.OnHealed(this, heal);
}
