namespace Tovari;

/// <summary>
/// Master data of a skill. The slot of a parameter is its index in <see cref="Effects"/>, <see cref="EffectsToFixedPoint"/> and
/// <see cref="LevelUpRates"/>. The meaning of each slot depends on <see cref="SkillLogicType"/>.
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

    /// <summary>Has no effect at the moment.</summary>
    public bool IsBattleContinueElement;

    /// <summary>Whether the skill uses up all skill power. Power beyond the cost makes the skill stronger.</summary>
    public bool IsSpendAll;

    /// <summary>Whether the units that the targets attack or heal get the bonus, instead of the targets.</summary>
    public bool IsEnchant;

    public bool IsReusable;

    /// <summary>Whether fountains can cancel the effect.</summary>
    public bool CanInvalidSkill;

    /// <summary>Only used by <see cref="StopperSkillLogic"/> and with <see cref="SkillTargetType.OwnAndOwnAround"/>.</summary>
    public SkillTargetFinder? TargetFinder;

    /// <summary>Name of the cut-in; empty for none.</summary>
    public string InvokeEffectId = "";

    /// <summary>Duration of the pause for the cut-in, in frames.</summary>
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

    /// <summary>Returns the cost to display: a number of gauges, or 全 for all skill power.</summary>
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
        var activation = new SkillActivation(owner, skillType, parentSkillType, battlePlayer);
        var isRange = skillType.EffectTarget == SkillTargetType.OwnAndOwnAround;
        return skillType.type switch
        {
            SkillLogicType.AttackUp => new AttackUpSkillLogic(activation),
            SkillLogicType.RegeneHp => isRange ? new RangeRegeneHpSkillLogic(activation) : new RegeneHpSkillLogic(activation),
            SkillLogicType.Cure => new CureSkillLogic(activation),
            SkillLogicType.MoveUp => isRange ? new RangeMoveUpSkillLogic(activation) : new MoveUpSkillLogic(activation),
            SkillLogicType.InvalidTrap => new InvalidTrapSkillLogic(activation),
            SkillLogicType.ChangeFavorite => isRange ? new RangeChangeFavoriteSkillLogic(activation) : new ChangeFavoriteSkillLogic(activation),
            SkillLogicType.MultipleLogic => new MultipleEffectSkillLogic(activation),
            SkillLogicType.SummonUnit => new SummonUnitSkillLogic(activation),
            SkillLogicType.RangeDamage => new RangeDamageUnitSkillLogic(activation),
            SkillLogicType.RangeAttackUp => new RangeAttackUpSkillLogic(activation),
            SkillLogicType.Stopper => new StopperSkillLogic(activation),
            SkillLogicType.MaxRangeUp => new MaxRangeUpSkillLogic(activation),
            SkillLogicType.TargetDamage => new TargetDamageSkillLogic(activation),
            SkillLogicType.HealHp => new HealHpSkillLogic(activation),
            SkillLogicType.InvalidWeak => isRange ? new RangeInvalidWeakSkillLogic(activation) : new InvalidWeakSkillLogic(activation),
            SkillLogicType.DefenceUp => isRange ? new RangeDefenceUpSkillLogic(activation) : new DefenceUpSkillLogic(activation),
            SkillLogicType.AssaultRangeDamage => new AssaultRangeDamageSkillLogic(activation),
            SkillLogicType.ChangeBattleSide => new ChangeBattleSideSkillLogic(activation),
            SkillLogicType.Stealth => new StealthSkillLogic(activation),
            SkillLogicType.Undying => isRange ? new RangeUndyingSkillLogic(activation) : new UndyingSkillLogic(activation),
            SkillLogicType.SelfDamage => new SelfDamageSkillLogic(activation),
            SkillLogicType.Revival => new RevivalSkillLogic(activation),
            SkillLogicType.TargetRangeUp => new TargetRangeUpSkillLogic(activation),
            SkillLogicType.AttackSpeedUp => isRange ? new RangeAttackSpeedUpSkillLogic(activation) : new AttackSpeedUpSkillLogic(activation),
            SkillLogicType.InvalidAbnormal => isRange ? new RangeInvalidAbnormalSkillLogic(activation) : new InvalidAbnormalSkillLogic(activation),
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
