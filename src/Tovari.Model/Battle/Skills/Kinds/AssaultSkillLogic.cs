namespace Tovari;

/// <summary>
/// Makes the units of an assault stronger and faster the farther they have run. Every battle has one; the field's assault
/// starts it.
/// </summary>
public class AssaultSkillLogic : SkillLogic
{
    private readonly Growth attack;
    private readonly Growth speed;

    // Who comes late has already run on his way to the field: he begins without a start.
    private readonly Growth lateAttack;
    private readonly Growth lateSpeed;

    private readonly Dictionary<Unit, BuffParams> buffParams = [];
    private readonly HashSet<int> ignoredUnitIds = [];
    private readonly HashSet<int> enableSecondaryEffectUnits = [];
    private readonly List<Unit> removed = [];

    public AssaultSkillLogic(SkillFiring firing) : base(firing)
    {
        attack = new Growth(GetPlainInt(ID_X), 100, GetPlainInt(ID_Y));
        speed = new Growth(GetPlainInt(ID_Z), -50, GetPlainInt(ID_A));
        (lateAttack, lateSpeed) = (attack with { Min = 0 }, speed with { Min = 0 });
        UpdateTimeSpan = GetPlainInt(ID_B);
    }

    /// <summary>Percent for each cell, between the first and the last value.</summary>
    private readonly record struct Growth(int Rate, int Min, int Max)
    {
        public int At(FixedPoint distance) => Math.Min((Rate * distance.GetRaw() + (Min << FixedPoint.FP)) >> FixedPoint.FP, Max);
    }

    /// <summary>How far one unit has got.</summary>
    private class BuffParams
    {
        public bool IsNeedCalculate = true;
        public bool IsEnableEffect;
        public int AttackUpValue;
        public int SpeedUpValue;
    }

    public int SpeedUpRateLate => lateSpeed.Rate;

    public int SpeedUpRateLateMax => lateSpeed.Max;

    public int SpeedUpRateLateMin => lateSpeed.Min;

    /// <summary>Frames between two changes.</summary>
    public int UpdateTimeSpan { get; }

    public override int EffectFrame => IsDestroyed ? 0 : BattleStatus.MATCH_DURATION;

    protected override int LogicUpdateDelay => UpdateTimeSpan;

    protected override int LogicUpdateSpan => UpdateTimeSpan;

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    protected override bool IsForceDirectPlay => true;

    public static AssaultSkillLogic Create(BattlePlayer battlePlayer) => new(new SkillFiring(
        null,
        GetAssaultSkillType() ?? throw new InvalidOperationException("Master<SkillType> Setting Error !! Not Found [SkillLogicType.Assault]"),
        null,
        battlePlayer));

    public static SkillType? GetAssaultSkillType() =>
        Master<SkillType>.GetList().Find(static skill => skill.SkillLogicType == SkillLogicType.Assault);

    /// <summary>The unit never gets stronger by running.</summary>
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
        removed.Clear();
        foreach (var target in Targets)
        {
            var unit = (Unit)target;
            if (unit.IsAlive && unit.IsAssaultBuffActive && !ignoredUnitIds.Contains(unit.ObjectId))
                Strengthen(unit);
            else
                removed.Add(unit);
        }
        foreach (var unit in removed)
        {
            Forget(unit);
            RemoveTarget(unit);
        }
    }

    protected override void DestroyInternal()
    {
        enableSecondaryEffectUnits.Clear();
        foreach (var unit in buffParams.Keys.ToArray())
            Forget(unit);
        ignoredUnitIds.Clear();
    }

    /// <summary>Only the first blow shows the force of the run.</summary>
    protected override void OnAttackHit(FieldElement attacker, FieldElement target)
    {
        if (!enableSecondaryEffectUnits.Remove(attacker.ObjectId))
            return;
        PlayHitEffect(target, attacker);
        RemovePrimaryEffect(attacker);
    }

    protected override void OnInvalidSkillInternal(Unit target) => Forget(target);

    private void Strengthen(Unit unit)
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
            buff.AttackUpValue = (isLate ? lateAttack : attack).At(unit.MovedDistance);
            buff.SpeedUpValue = (isLate ? lateSpeed : speed).At(unit.MovedDistance);
        }
        if (buff.IsEnableEffect && unit.IsAttacking)
        {
            (buff.IsNeedCalculate, buff.IsEnableEffect) = (false, false);
            unit.AssaultEffectObservers.Execute(false);
        }

        // One frame more than to the next change, so that nothing lapses between.
        var frames = UpdateTimeSpan + 1;
        unit.AbilityValue.Raise(RaisableValue.RaiseType.Mul, buff.AttackUpValue, frames, Raiser.Type.Assault, CanInvalidSkill, null);
        if (buff.SpeedUpValue == 0)
            return;
        var type = buff.SpeedUpValue > 0 ? RaisableValue.RaiseType.Mul : RaisableValue.RaiseType.Div;
        unit.VelocityValue.Raise(type, Math.Abs(buff.SpeedUpValue), frames, Raiser.Type.Assault, CanInvalidSkill, null);
    }

    private void Forget(Unit unit)
    {
        if (buffParams.Remove(unit, out var buff) && buff.IsEnableEffect)
            unit.AssaultEffectObservers.Execute(false);
    }
}
