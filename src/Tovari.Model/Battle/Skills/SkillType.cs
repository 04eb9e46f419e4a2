namespace Tovari;

/// <summary>
/// Master data of a skill. Element i of <see cref="Effects"/>, <see cref="EffectsToFixedPoint"/> and <see cref="LevelUpRates"/> belongs to
/// the parameter in slot i. The meaning of the slots depends on <see cref="SkillLogicType"/>.
/// </summary>
[WireType]
public class SkillType(SkillLogicType type)
{
    private SkillLogicType type = type;

    public int Id;
    public string Name = "";
    public string SkillTypeName = "";
    public bool IsMapElementSkill;

    /// <summary>Whether units that are placed during the effect become targets, too.</summary>
    public bool IsEnableAfterSummon;

    public int CostByGauge;
    public SkillTargetType EffectTarget;
    public SkillKind SkillKind;
    public string CostDescription = "";
    public string[] Effects = [];
    public FixedPoint[] EffectsToFixedPoint = [];

    /// <summary>Increase of each parameter per level above 1.</summary>
    public FixedPoint[] LevelUpRates = [];

    public string Flavor = "";
    public string ShortDescription = "";
    public bool IsBattleContinueElement;

    /// <summary>Whether the skill uses up all skill power. Power beyond the cost makes the skill stronger.</summary>
    public bool IsSpendAll;

    public bool IsEnchant;
    public bool IsReusable;
    public bool CanInvalidSkill;
    public SkillTargetFinder? TargetFinder;
    public string InvokeEffectId = "";
    public int InvokeEffectFrame;

    /// <summary>Visual settings of the primary and the secondary effect.</summary>
    public List<SkillEffectCondition> EffectConditions = [];

    public SkillLogicType SkillLogicType => type;

    /// <summary>Cost in points of skill power.</summary>
    public int Cost => CostByGauge * BattlePlayer.SKILL_POWER_VALUE;

    /// <summary>Whether the skill fires automatically.</summary>
    public bool IsPassive => SkillKind == SkillKind.NormalPlan;

    public SkillEffectCondition FirstEffectCondition => EffectConditions[0];

    public SkillEffectCondition SecondEffectCondition => EffectConditions[1];

    /// <summary>Returns the displayed cost, in gauges.</summary>
    public string GetCostString() => HasSpendAllSkill() ? "全" : CostByGauge.ToString();

    /// <summary>Returns whether the skill or, in a compound skill, one of its parts uses up all skill power.</summary>
    public bool HasSpendAllSkill() => Any(static skill => skill.IsSpendAll);

    public bool HasSkillLogicType(SkillLogicType t) => Any(skill => skill.type == t);

    /// <summary>Returns the parameter in this slot at the given level.</summary>
    public FixedPoint GetValue(int slot, int level) => EffectsToFixedPoint[slot] + LevelUpRates[slot] * (level - 1);

    /// <summary>Returns the integer parameter in this slot at the given level.</summary>
    public int GetIntValue(int slot, int level) => int.Parse(Effects[slot]) + (LevelUpRates[slot] * (level - 1)).ToInt();

    public override string ToString() => $"SkillType:[Id:{Id},Name:{Name},Type:{type}]";

    public SkillLogic CreateSkillLogic(Card card, BattlePlayer battlePlayer) =>
        CreateSkillLogic(new CardAbiritySkillLogicOwner(card), this, null, battlePlayer);

    /// <param name="parentSkillType">The compound skill that contains this one; null for none.</param>
    public static SkillLogic CreateSkillLogic(
        ISkillLogicOwner owner, SkillType skillType, SkillType? parentSkillType, BattlePlayer battlePlayer)
    {
        var firing = new SkillActivation(owner, skillType, parentSkillType, battlePlayer);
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

    /// <summary>A card that uses its skill.</summary>
    public class CardAbiritySkillLogicOwner(Card card) : ISkillLogicOwner
    {
        public Card OwnerCard => card;

        public long Id => card.Id;

        /// <summary>The card's skill level when this object was created.</summary>
        public int Level { get; } = card.GetSkillLevel();

        public bool IsTargetOwn(Unit t) => card.IsTargetOwn(t);
    }
}

public enum SkillKind : byte
{
    /// <summary>Fires automatically.</summary>
    NormalPlan,
    /// <summary>Fired by the player.</summary>
    SecretPlan,
}

/// <summary>The elements that a skill affects.</summary>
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
