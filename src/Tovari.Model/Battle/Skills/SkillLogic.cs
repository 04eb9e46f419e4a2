namespace Tovari;

/// <param name="Owner">The card or general that uses the skill; null for the assault, which belongs to the whole army.</param>
/// <param name="ParentSkillType">The compound skill that contains this one; null for none.</param>
public readonly record struct SkillActivation(ISkillLogicOwner? Owner, SkillType SkillType, SkillType? ParentSkillType, BattlePlayer BattlePlayer);

/// <summary>
/// A single use of a skill, from <see cref="Execute"/> until its effect ends. Targets are handled in the order of their ids. Derived classes
/// define what happens to them.
/// </summary>
public abstract partial class SkillLogic(SkillActivation activation) : IScreenShakeOwner
{
    protected const int ID_X = 0;
    protected const int ID_Y = 1;
    protected const int ID_Z = 2;
    protected const int ID_A = 3;
    protected const int ID_B = 4;
    protected const int ID_C = 5;

    protected readonly ISkillLogicOwner? owner = activation.Owner;
    protected readonly SkillType skillType = activation.SkillType;
    protected readonly BattlePlayer battlePlayer = activation.BattlePlayer;
    protected readonly Field field = activation.BattlePlayer.Field;

    private readonly SkillType? parentSkillType = activation.ParentSkillType;
    private int startFrame;

    public virtual bool IsBattleContinueElement => skillType.IsBattleContinueElement;

    public virtual bool IsCompleted => GetRemainingFrames(EffectFrame) < 1;

    /// <summary>Duration of the effect, in frames.</summary>
    public abstract int EffectFrame { get; }

    public int RemainingEffectFrame => GetRemainingFrames(EffectFrame);

    public bool IsPermanentEffect => EffectFrame >= BattleStatus.MATCH_DURATION;

    public bool IsDestroyed { get; private set; }

    /// <summary>Whether this is a repeated use of the skill.</summary>
    public bool IsReused { get; set; }

    public SortedSet<FieldElement> Targets { get; private set; } = CreateTargetSet();

    public string ShakeName { get; private set; } = "";

    /// <summary>Whether units that are placed later become targets, too.</summary>
    public bool IsEnableAfterSummon => skillType.IsEnableAfterSummon && parentSkillType is null or { IsEnableAfterSummon: true };

    public bool CanInvalidSkill => skillType.CanInvalidSkill;

    /// <summary>Radius of the circle that is displayed around a selected platoon before it uses the skill, in cells; below 1 for none.</summary>
    public virtual int ShownRange => EffectRange;

    protected int Level => owner?.Level ?? 1;

    protected virtual int LogicUpdateDelay => 0;

    /// <summary>Frames between two updates; below 1 for no updates.</summary>
    protected virtual int LogicUpdateSpan => -1;

    /// <summary>Range of the effect around the owner's units, in cells; below 1 for none.</summary>
    protected virtual int EffectRange => -1;

    private int SkillPowerBeyondCost => battlePlayer.SkillPower - (parentSkillType ?? skillType).Cost;

    private bool IsSpendAll => skillType.HasSpendAllSkill();

    public int GetRemainingFrames(int duration) => Math.Max(0, duration + startFrame - battlePlayer.Scheduler.GameTime);

    public bool IsTarget(Unit target) => Targets.Contains(target);

    /// <summary>Returns the parameter in this slot at the owner's level.</summary>
    protected FixedPoint GetValue(int slot) => skillType.GetValue(slot, Level);

    /// <inheritdoc cref="GetValue"/>
    protected int GetIntValue(int slot) => skillType.GetIntValue(slot, Level);

    /// <summary>Returns the parameter in this slot, independent of the level.</summary>
    protected int GetBaseIntValue(int slot) => int.Parse(skillType.Effects[slot]);

    /// <summary>Returns the bonus for skill power beyond the cost.</summary>
    /// <param name="paramId">Slot of the parameter that contains the bonus per gauge.</param>
    /// <param name="amount">Skill power beyond the cost, in gauges.</param>
    protected FixedPoint CalculateSpendAll(int paramId, FixedPoint amount) => FixedPoint.SafeMultiply(GetValue(paramId), amount);

    protected virtual void PreExecute()
    {
    }

    protected virtual void ExecuteInternal()
    {
    }

    protected virtual void ExecuteForUnit(Unit target)
    {
    }

    protected virtual void ExecuteForFieldElement(FieldElement target)
    {
    }

    /// <param name="amount">Skill power beyond the cost, in gauges.</param>
    protected virtual void ApplySpendAllEffect(FixedPoint amount) =>
        throw new NotSupportedException("このSkillLogicは全消費に対応していない： " + this);

    protected virtual void LogicUpdateInternal()
    {
    }

    /// <summary>Updates a target. Returns true to remove it from the targets.</summary>
    protected virtual bool LogicUpdateForFieldElement(FieldElement target) => false;

    protected virtual void DestroyInternal()
    {
    }

    protected virtual void DestroyForUnit(Unit target)
    {
    }

    /// <summary>Called when a unit under the effect of the skill hits or heals <paramref name="target"/>.</summary>
    protected virtual void OnAttackOrHeal(FieldElement attacker, FieldElement target, int damage)
    {
    }

    /// <summary>
    /// Called when a unit under the effect of the skill hits or heals <paramref name="target"/>; for units with projectiles, when the projectile
    /// lands.
    /// </summary>
    protected virtual void OnAttackHit(FieldElement attacker, FieldElement target)
    {
    }

    /// <summary>Called when a fountain cancels the effects of skills on a unit, even if the unit isn't a target of this skill.</summary>
    protected virtual void OnInvalidSkillInternal(Unit target)
    {
        if (IsTarget(target))
            DestroyForUnit(target);
    }

    public virtual void Execute()
    {
        (startFrame, IsDestroyed) = (battlePlayer.Scheduler.GameTime, false);
        ResetEffects();
        PreExecute();
        FindTargets();
        ApplySkillPower();
        InitializeEffectParameters();
        foreach (var target in Targets.ToArray())
            StartEffect(target);
        ExecuteInternal();

        if (skillType.IsEnableAfterSummon)
            field.PlacedUnitObservers += OnPlacedUnit;
        if (LogicUpdateSpan > 0)
            battlePlayer.Scheduler.AddTask(LogicUpdateSpan, LogicUpdate, LogicUpdateDelay);
        if (CanInvalidSkill)
            field.InvalidUnitSkillObservers += OnInvalidSkill;
        battlePlayer.Scheduler.AddTask(0, Destroy, EffectFrame);
        MarkAsExecuted();
    }

    public void Destroy()
    {
        if (IsDestroyed)
            return;
        foreach (var target in Targets.ToArray())
        {
            if (target is not Unit unit)
                continue;
            DestroyForUnit(unit);
            RemoveUnitObservers(unit);
        }
        DestroyInternal();
        if (skillType.IsEnableAfterSummon)
            field.PlacedUnitObservers -= OnPlacedUnit;
        if (LogicUpdateSpan > 0)
            field.SafeRemoveTask(LogicUpdate);
        if (CanInvalidSkill)
            field.InvalidUnitSkillObservers -= OnInvalidSkill;
        IsDestroyed = true;
    }

    private void ApplySkillPower()
    {
        var surplus = SkillPowerBeyondCost;
        // Selects how strong the displayed effects are. −1 for skills that don't use the surplus.
        foreach (var condition in skillType.EffectConditions)
            condition.SetEffectNumber(IsSpendAll ? surplus / BattlePlayer.SKILL_POWER_VALUE : -1);
        if (IsSpendAll)
            ApplySpendAllEffect(FixedPoint.Create(surplus) / BattlePlayer.SKILL_POWER_VALUE);
    }

    private void StartEffect(FieldElement target)
    {
        if (target is Unit unit)
        {
            ExecuteForUnit(unit);
            AddUnitObservers(unit);
        }
        ExecuteForFieldElement(target);
        TryPlayPrimaryEffect(target);
    }

    private void LogicUpdate()
    {
        if (IsCompleted || IsDestroyed)
            return;
        List<FieldElement>? finished = null;
        foreach (var target in Targets)
        {
            if (LogicUpdateForFieldElement(target))
                (finished ??= []).Add(target);
        }
        finished?.ForEach(RemoveTarget);
        LogicUpdateInternal();
    }

    protected void RemoveTarget(FieldElement elem)
    {
        if (elem is Unit unit)
            RemoveUnitObservers(unit);
        RemovePrimaryEffect(elem);
        Targets.Remove(elem);
    }

    private void OnPlacedUnit(Unit unit)
    {
        if (IsDestroyed || !IsEnableAfterSummon || IsTarget(unit) || !SearchTargetUnits().Contains(unit))
            return;
        Targets.Add(unit);
        StartEffect(unit);
    }

    /// <summary>Called when a fountain cancels the effects of skills on a unit near it.</summary>
    private void OnInvalidSkill(Unit unit)
    {
        OnInvalidSkillInternal(unit);
        var wasTarget = IsTarget(unit);
        if (wasTarget)
            RemoveTarget(unit);
        if (TryEndSecondaryEffect(unit) || wasTarget)
            unit.SetNeedInvalidBuffEffect(true);
    }

    private void AddUnitObservers(Unit unit)
    {
        if (unit.Card.Type.ProjectileType != 0)
            unit.ShellHitEffectObservers += OnAttackHit;
        else
            unit.AttackHitEffectObservers += OnAttackHit;
        unit.AttackOrHealObservers += OnAttackOrHeal;
    }

    private void RemoveUnitObservers(Unit unit)
    {
        if (unit.Card.Type.ProjectileType != 0)
            unit.ShellHitEffectObservers -= OnAttackHit;
        else
            unit.AttackHitEffectObservers -= OnAttackHit;
        unit.AttackOrHealObservers -= OnAttackOrHeal;
    }
}
