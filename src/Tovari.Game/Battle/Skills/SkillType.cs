namespace Tovari;

/// <summary>
/// One skill. The three arrays run side by side: element i of each belongs to the parameter in slot i, and what the slots
/// mean depends on the logic.
/// </summary>
[WireType]
public partial class SkillType(SkillLogicType type)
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

    /// <summary>The skill power that a general pays.</summary>
    public int Cost => throw new NotImplementedException();

    public SkillLogic CreateSkillLogic(ISkillLogicOwner owner, BattlePlayer battlePlayer) => new();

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
