namespace Tovari;

/// <summary>
/// One skill. The three arrays run side by side: element i of each belongs to the parameter in slot i, and what the slots
/// mean depends on the logic.
/// </summary>
[WireType]
public class SkillType(SkillLogicType type)
{
    private SkillLogicType type = type;

    public int Id;
    public string Name = "";
    public string SkillTypeName = "";
    public bool IsMapElementSkill;

    /// <summary>Units placed while the skill works are taken in.</summary>
    public bool IsEnableAfterSummon;

    public int CostByGauge;
    public SkillTargetType EffectTarget;
    public SkillKind SkillKind;
    public string CostDescription = "";
    public string[] Effects = [];
    public FixedPoint[] EffectsToFixedPoint = [];

    /// <summary>Growth for each level above 1.</summary>
    public FixedPoint[] LevelUpRates = [];

    public string Flavor = "";
    public string ShortDescription = "";
    public bool IsBattleContinueElement;

    /// <summary>Firing takes all skill power, and what goes beyond the cost strengthens the skill.</summary>
    public bool IsSpendAll;

    public bool IsEnchant;
    public bool IsReusable;
    public bool CanInvalidSkill;
    public SkillTargetFinder? TargetFinder;
    public string InvokeEffectId = "";
    public int InvokeEffectFrame;

    /// <summary>The looks of the primary and of the secondary effect.</summary>
    public List<SkillEffectCondition> EffectConditions = [];

    public SkillLogicType SkillLogicType => type;

    /// <summary>In points of skill power.</summary>
    public int Cost => CostByGauge * BattlePlayer.SKILL_POWER_VALUE;

    /// <summary>Fires by itself.</summary>
    public bool IsPassive => SkillKind == SkillKind.NormalPlan;

    public SkillEffectCondition FirstEffectCondition => EffectConditions[0];

    public SkillEffectCondition SecondEffectCondition => EffectConditions[1];

    /// <summary>In gauges.</summary>
    public string GetCostString() => HasSpendAllSkill() ? "全" : CostByGauge.ToString();

    /// <summary>Also of a skill that is made of others, when one of them does.</summary>
    public bool HasSpendAllSkill() => Any(static skill => skill.IsSpendAll);

    public bool HasSkillLogicType(SkillLogicType t) => Any(skill => skill.type == t);

    /// <summary>The value in a slot, grown to the level.</summary>
    public FixedPoint GetValue(int slot, int level) => EffectsToFixedPoint[slot] + LevelUpRates[slot] * (level - 1);

    /// <summary>The same from the slot's text.</summary>
    public int GetIntValue(int slot, int level) => int.Parse(Effects[slot]) + (LevelUpRates[slot] * (level - 1)).ToInt();

    public override string ToString() => $"SkillType:[Id:{Id},Name:{Name},Type:{type}]";

    public SkillLogic CreateSkillLogic(Card card, BattlePlayer battlePlayer) =>
        CreateSkillLogic(new CardAbiritySkillLogicOwner(card), this, null, battlePlayer);

    /// <param name="parentSkillType">The skill that this one is a part of.</param>
    public static SkillLogic CreateSkillLogic(
        ISkillLogicOwner owner, SkillType skillType, SkillType? parentSkillType, BattlePlayer battlePlayer)
    {
        var firing = new SkillFiring(owner, skillType, parentSkillType, battlePlayer);
        var isRange = skillType.EffectTarget == SkillTargetType.OwnAndOwnAround;
        return skillType.type switch
        {
            SkillLogicType.AttackUp => new AttackUpSkillLogic(firing),
            SkillLogicType.RegeneHp => isRange ? new RangeRegeneHpSkillLogic(firing) : new RegeneHpSkillLogic(firing),
            SkillLogicType.Cure => new CureSkillLogic(firing),
            SkillLogicType.MoveUp => isRange ? new RangeMoveUpSkillLogic(firing) : new MoveUpSkillLogic(firing),
            SkillLogicType.InvalidTrap => new InvalidTrapSkillLogic(firing),
            SkillLogicType.ChangeFavorite => isRange ? new RangeChangeFavoriteSkillLogic(firing) : new ChangeFavoriteSkillLogic(firing),
            SkillLogicType.MultipleLogic => new MultipleEffectSkillLogic(firing),
            SkillLogicType.SummonUnit => new SummonUnitSkillLogic(firing),
            SkillLogicType.RangeDamage => new RangeDamageUnitSkillLogic(firing),
            SkillLogicType.RangeAttackUp => new RangeAttackUpSkillLogic(firing),
            SkillLogicType.Stopper => new StopperSkillLogic(firing),
            SkillLogicType.MaxRangeUp => new MaxRangeUpSkillLogic(firing),
            SkillLogicType.TargetDamage => new TargetDamageSkillLogic(firing),
            SkillLogicType.HealHp => new HealHpSkillLogic(firing),
            SkillLogicType.InvalidWeak => isRange ? new RangeInvalidWeakSkillLogic(firing) : new InvalidWeakSkillLogic(firing),
            SkillLogicType.DefenceUp => isRange ? new RangeDefenceUpSkillLogic(firing) : new DefenceUpSkillLogic(firing),
            SkillLogicType.AssaultRangeDamage => new AssaultRangeDamageSkillLogic(firing),
            SkillLogicType.ChangeBattleSide => new ChangeBattleSideSkillLogic(firing),
            SkillLogicType.Stealth => new StealthSkillLogic(firing),
            SkillLogicType.Undying => isRange ? new RangeUndyingSkillLogic(firing) : new UndyingSkillLogic(firing),
            SkillLogicType.SelfDamage => new SelfDamageSkillLogic(firing),
            SkillLogicType.Revival => new RevivalSkillLogic(firing),
            SkillLogicType.TargetRangeUp => new TargetRangeUpSkillLogic(firing),
            SkillLogicType.AttackSpeedUp => isRange ? new RangeAttackSpeedUpSkillLogic(firing) : new AttackSpeedUpSkillLogic(firing),
            SkillLogicType.InvalidAbnormal => isRange ? new RangeInvalidAbnormalSkillLogic(firing) : new InvalidAbnormalSkillLogic(firing),
            _ => throw new InvalidOperationException("Unknown skill: " + skillType.type),
        };
    }

    private bool Any(Func<SkillType, bool> condition) =>
        type == SkillLogicType.MultipleLogic ? MultipleEffectSkillLogic.GetChildSkillTypes(this).Exists(child => child.Any(condition)) : condition(this);

    /// <summary>A card whose skill runs.</summary>
    public class CardAbiritySkillLogicOwner(Card card) : ISkillLogicOwner
    {
        public Card OwnerCard => card;

        public long Id => card.Id;

        /// <summary>As it was when the skill fired.</summary>
        public int Level { get; } = card.GetSkillLevel();

        public bool IsTargetOwn(Unit t) => card.IsTargetOwn(t);
    }
}

public enum SkillKind : byte
{
    /// <summary>Fires by itself.</summary>
    NormalPlan,
    /// <summary>Fired by the player.</summary>
    SecretPlan,
}

/// <summary>Whom a skill reaches.</summary>
public enum SkillTargetType : byte
{
    Own,
    OwnTarget,
    OwnAround,
    OwnAndOwnAround,
    Area,
    Soldier,
    None,
}

/// <summary>What a skill does.</summary>
public enum SkillLogicType : byte
{
    AttackUp,
    RegeneHp,
    Cure,
    MoveUp,
    InvalidTrap,
    ChangeFavorite,
    RegenMana,
    MultipleLogic,
    SummonUnit,
    RangeDamage,
    RangeAttackUp,
    ManaSteal,
    Stopper,
    MaxRangeUp,
    Assault,
    TargetDamage,
    HealHp,
    InvalidWeak,
    DefenceUp,
    AssaultRangeDamage,
    ChangeBattleSide,
    Stealth,
    Undying,
    SelfDamage,
    Revival,
    TargetRangeUp,
    AttackSpeedUp,
    InvalidAbnormal,
}
