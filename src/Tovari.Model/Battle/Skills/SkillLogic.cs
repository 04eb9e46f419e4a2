namespace Tovari;

/// <param name="Owner">None for the assault, which belongs to the whole army.</param>
/// <param name="ParentSkillType">The skill that this one is a part of.</param>
public readonly record struct SkillFiring(ISkillLogicOwner? Owner, SkillType SkillType, SkillType? ParentSkillType, BattlePlayer BattlePlayer);

/// <summary>
/// One firing of one skill, from <see cref="Execute"/> until its effect has run out. It finds its targets once, ordered by
/// their ids; who derives from it says what happens to them, and when.
/// </summary>
public abstract partial class SkillLogic(SkillFiring firing) : IScreenShakeOwner
{
    protected const int ID_X = 0;
    protected const int ID_Y = 1;
    protected const int ID_Z = 2;
    protected const int ID_A = 3;
    protected const int ID_B = 4;
    protected const int ID_C = 5;

    protected readonly ISkillLogicOwner? owner = firing.Owner;
    protected readonly SkillType skillType = firing.SkillType;
    protected readonly BattlePlayer battlePlayer = firing.BattlePlayer;
    protected readonly Field field = firing.BattlePlayer.Field;

    private readonly SkillType? parentSkillType = firing.ParentSkillType;
    private int startFrame;

    public virtual bool IsBattleContinueElement => skillType.IsBattleContinueElement;

    public virtual bool IsCompleted => GetRemainingFrames(EffectFrame) < 1;

    /// <summary>Frames that the effect lasts.</summary>
    public abstract int EffectFrame { get; }

    public int RemainingEffectFrame => GetRemainingFrames(EffectFrame);

    public bool IsPermanentEffect => EffectFrame >= BattleStatus.MATCH_DURATION;

    public bool IsDestroyed { get; private set; }

    /// <summary>The skill was made ready again and fires once more.</summary>
    public bool IsReused { get; set; }

    public SortedSet<FieldElement> Targets { get; private set; } = NewTargets();

    public string ShakeName { get; private set; } = "";

    /// <summary>Units that come later are taken in.</summary>
    public bool IsEnableAfterSummon => skillType.IsEnableAfterSummon && parentSkillType is null or { IsEnableAfterSummon: true };

    public bool CanInvalidSkill => skillType.CanInvalidSkill;

    /// <summary>Cells around the owner's units that the player should know of before he fires it; below 1 for those units alone.</summary>
    public virtual int ShownRange => EffectRange;

    protected int Level => owner?.Level ?? 1;

    protected virtual int LogicUpdateDelay => 0;

    /// <summary>Frames between two updates; none below 1.</summary>
    protected virtual int LogicUpdateSpan => -1;

    /// <summary>Cells around the owner's units.</summary>
    protected virtual int EffectRange => -1;

    private int SkillPowerBeyondCost => battlePlayer.SkillPower - (parentSkillType ?? skillType).Cost;

    private bool IsSpendAll => skillType.HasSpendAllSkill();

    public int GetRemainingFrames(int duration) => Math.Max(0, duration + startFrame - battlePlayer.Scheduler.GameTime);

    public bool IsTarget(Unit target) => Targets.Contains(target);

    /// <summary>The slot's value at the owner's level.</summary>
    protected FixedPoint GetValue(int slot) => skillType.GetValue(slot, Level);

    /// <inheritdoc cref="GetValue"/>
    protected int GetIntValue(int slot) => skillType.GetIntValue(slot, Level);

    /// <summary>The slot's text as a number, at any level.</summary>
    protected int GetPlainInt(int slot) => int.Parse(skillType.Effects[slot]);

    /// <summary>What the slot adds for the power beyond the cost.</summary>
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

    /// <param name="amount">Gauges beyond the cost.</param>
    protected virtual void ApplySpendAllEffect(FixedPoint amount) =>
        throw new NotSupportedException("このSkillLogicは全消費に対応していない： " + this);

    protected virtual void LogicUpdateInternal()
    {
    }

    /// <summary>True takes the element out of the targets.</summary>
    protected virtual bool LogicUpdateForFieldElement(FieldElement target) => false;

    protected virtual void DestroyInternal()
    {
    }

    protected virtual void DestroyForUnit(Unit target)
    {
    }

    /// <summary>A target unit has attacked or healed.</summary>
    protected virtual void OnAttackOrHeal(FieldElement attacker, FieldElement target, int damage)
    {
    }

    /// <summary>An attack of a target unit has hit.</summary>
    protected virtual void OnAttackHit(FieldElement attacker, FieldElement target)
    {
    }

    protected virtual void OnInvalidSkillInternal(Unit target)
    {
        if (IsTarget(target))
            DestroyForUnit(target);
    }

    public virtual void Execute()
    {
        (startFrame, IsDestroyed) = (battlePlayer.Scheduler.GameTime, false);
        BeginEffects();
        PreExecute();
        FindTargets();
        ApplySkillPower();
        CreateEffectParameters();
        foreach (var target in Targets.ToArray())
            Begin(target);
        ExecuteInternal();

        if (skillType.IsEnableAfterSummon)
            field.PlacedUnitObservers += OnPlacedUnit;
        if (LogicUpdateSpan > 0)
            battlePlayer.Scheduler.AddTask(LogicUpdateSpan, LogicUpdate, LogicUpdateDelay);
        if (CanInvalidSkill)
            field.InvalidUnitSkillObservers += OnInvalidSkill;
        battlePlayer.Scheduler.AddTask(0, Destroy, EffectFrame);
        EndFiring();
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
        var beyond = SkillPowerBeyondCost;
        foreach (var condition in skillType.EffectConditions)
            condition.SetEffectNumber(IsSpendAll ? beyond / BattlePlayer.SKILL_POWER_VALUE : -1);
        if (IsSpendAll)
            ApplySpendAllEffect(FixedPoint.Create(beyond) / BattlePlayer.SKILL_POWER_VALUE);
    }

    private void Begin(FieldElement target)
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
        List<FieldElement>? done = null;
        foreach (var target in Targets)
        {
            if (LogicUpdateForFieldElement(target))
                (done ??= []).Add(target);
        }
        done?.ForEach(RemoveTarget);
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
        Begin(unit);
    }

    /// <summary>A fountain washes skills off the units around it.</summary>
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
