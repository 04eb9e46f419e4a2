namespace Tovari;

/// <summary>
/// Makes the units of an assault stronger and faster the farther they have run. Each battle has one instance, which starts with the
/// assault.
/// </summary>
public class AssaultSkillLogic : SkillLogic
{
    private readonly Growth attackGrowth;
    private readonly Growth speedGrowth;

    // For units that were placed after the start of the battle or that have been stopped. Their bonuses start at 0.
    private readonly Growth attackGrowthOfLateUnits;
    private readonly Growth speedGrowthOfLateUnits;

    private readonly Dictionary<Unit, BuffParams> buffParams = [];
    private readonly HashSet<int> ignoredUnitIds = [];

    /// <summary>Ids of the units whose next hit displays the effect of the assault.</summary>
    private readonly HashSet<int> enableSecondaryEffectUnits = [];

    private readonly List<Unit> removedUnits = [];

    public AssaultSkillLogic(SkillActivation activation) : base(activation)
    {
        attackGrowth = new Growth(GetBaseIntValue(ID_X), 100, GetBaseIntValue(ID_Y));
        speedGrowth = new Growth(GetBaseIntValue(ID_Z), -50, GetBaseIntValue(ID_A));
        (attackGrowthOfLateUnits, speedGrowthOfLateUnits) = (attackGrowth with { Min = 0 }, speedGrowth with { Min = 0 });
        UpdateTimeSpan = GetBaseIntValue(ID_B);
    }

    /// <summary>A bonus in percent: starts at Min, grows by Rate per cell and ends at Max.</summary>
    private readonly record struct Growth(int Rate, int Min, int Max)
    {
        public int GetBonus(FixedPoint distance) => Math.Min((Rate * distance.GetRaw() + (Min << FixedPoint.FP)) >> FixedPoint.FP, Max);
    }

    /// <summary>The current bonuses of one unit.</summary>
    private class BuffParams
    {
        public bool IsNeedCalculate = true;
        public bool IsEnableEffect;
        public int AttackUpValue;
        public int SpeedUpValue;
    }

    public int SpeedUpRateLate => speedGrowthOfLateUnits.Rate;

    public int SpeedUpRateLateMax => speedGrowthOfLateUnits.Max;

    public int SpeedUpRateLateMin => speedGrowthOfLateUnits.Min;

    /// <summary>Frames between two updates.</summary>
    public int UpdateTimeSpan { get; }

    public override int EffectFrame => IsDestroyed ? 0 : BattleStatus.MATCH_DURATION;

    protected override int LogicUpdateDelay => UpdateTimeSpan;

    protected override int LogicUpdateSpan => UpdateTimeSpan;

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    protected override bool IsForceDirectPlay => true;

    public static AssaultSkillLogic Create(BattlePlayer battlePlayer) => new(new SkillActivation(
        null,
        GetAssaultSkillType() ?? throw new InvalidOperationException("Master<SkillType> Setting Error !! Not Found [SkillLogicType.Assault]"),
        null,
        battlePlayer));

    public static SkillType? GetAssaultSkillType() =>
        Master<SkillType>.GetList().Find(static skill => skill.SkillLogicType == SkillLogicType.Assault);

    /// <summary>Excludes a unit from the bonuses.</summary>
    public void AddIgnoreUnit(Unit? unit)
    {
        if (unit is { IsAlive: true } && !IsDestroyed)
            ignoredUnitIds.Add(unit.ObjectId);
    }

    protected override IEnumerable<Unit> SearchTargetUnits()
    {
        foreach (var unit in field.Units[BattleSide.Attacker].All)
        {
            if (unit.Algorithm is BaseStraightMoveAlgorithm)
                yield return unit;
        }
    }

    protected override IEnumerable<MapElement> SearchTargetMapElements() => [];

    protected override void ExecuteForUnit(Unit target) => enableSecondaryEffectUnits.Add(target.ObjectId);

    protected override void ExecuteInternal() => LogicUpdateInternal();

    protected override void LogicUpdateInternal()
    {
        removedUnits.Clear();
        foreach (var target in Targets)
        {
            var unit = (Unit)target;
            if (unit.IsAlive && unit.IsAssaultBuffActive && !ignoredUnitIds.Contains(unit.ObjectId))
                UpdateBonuses(unit);
            else
                removedUnits.Add(unit);
        }
        foreach (var unit in removedUnits)
        {
            RemoveBonuses(unit);
            RemoveTarget(unit);
        }
    }

    protected override void DestroyInternal()
    {
        enableSecondaryEffectUnits.Clear();
        foreach (var unit in buffParams.Keys.ToArray())
            RemoveBonuses(unit);
        ignoredUnitIds.Clear();
    }

    /// <summary>Displays the effect of the assault on the first hit of each unit only.</summary>
    protected override void OnAttackHit(FieldElement attacker, FieldElement target)
    {
        if (!enableSecondaryEffectUnits.Remove(attacker.ObjectId))
            return;
        PlayHitEffect(target, attacker);
        RemovePrimaryEffect(attacker);
    }

    protected override void OnInvalidSkillInternal(Unit target) => RemoveBonuses(target);

    private void UpdateBonuses(Unit unit)
    {
        if (!buffParams.TryGetValue(unit, out var buff))
        {
            buffParams[unit] = buff = new BuffParams { IsEnableEffect = !unit.IsAttacking };
            if (buff.IsEnableEffect)
                unit.AssaultEffectObservers.Execute(true);
        }
        if (buff.IsNeedCalculate)
        {
            var isLate = unit.Time < battlePlayer.Scheduler.GameTime;
            buff.AttackUpValue = (isLate ? attackGrowthOfLateUnits : attackGrowth).GetBonus(unit.MovedDistance);
            buff.SpeedUpValue = (isLate ? speedGrowthOfLateUnits : speedGrowth).GetBonus(unit.MovedDistance);
        }
        if (buff.IsEnableEffect && unit.IsAttacking)
        {
            (buff.IsNeedCalculate, buff.IsEnableEffect) = (false, false);
            unit.AssaultEffectObservers.Execute(false);
        }

        // One frame longer than the time to the next update, so that the bonuses don't lapse in between.
        var frames = UpdateTimeSpan + 1;
        unit.AbilityValue.Raise(RaisableValue.RaiseType.Mul, buff.AttackUpValue, frames, Raiser.Type.Assault, CanInvalidSkill, null);
        if (buff.SpeedUpValue == 0)
            return;
        var type = buff.SpeedUpValue > 0 ? RaisableValue.RaiseType.Mul : RaisableValue.RaiseType.Div;
        unit.VelocityValue.Raise(type, Math.Abs(buff.SpeedUpValue), frames, Raiser.Type.Assault, CanInvalidSkill, null);
    }

    private void RemoveBonuses(Unit unit)
    {
        if (buffParams.Remove(unit, out var buff) && buff.IsEnableEffect)
            unit.AssaultEffectObservers.Execute(false);
    }
}
