/*
 * Forms the common base of the bonuses that raise or lower a value. Create picks the subclass for
 * a logic type, Add merges further bonuses into the object it is called on, and Calculate then
 * applies the total to a source value.
 */
namespace Tovari;

/// <summary>One bonus. Bonuses of the same kind are added into one before they are applied.</summary>
[WireType]
public abstract class GeneralPassiveParamaters(CardBranch branch, AbilityEnemyCategory enemyCategory, GeneralAbilityLogicType logicType)
    : GeneralAbilityParamaters
{
    /// <summary>Whose bonus it is; None for one that isn't about units.</summary>
    public CardBranch Branch { get; set; } = branch;

    public AbilityEnemyCategory EnemyCategory { get; set; } = enemyCategory;

    public GeneralAbilityLogicType LogicType { get; set; } = logicType;

    /// <summary>
    /// The subclass decides the unit: GeneralRatioDownParamaters reads a percentage,
    /// GeneralLinearUpParamaters a plain amount.
    /// </summary>
    public int Value { get; set; }

    public static GeneralPassiveParamaters Create(GeneralAbilityLogicType logicType, CardBranch branch, int value) =>
        Create(logicType, branch, AbilityEnemyCategory.None, value);

    /// <summary>
    /// CallCardSkill ends in the exception, as it calls a skill and has no value to raise. A new
    /// logic type needs an arm here.
    /// </summary>
    public static GeneralPassiveParamaters Create(
        GeneralAbilityLogicType logicType, CardBranch branch, AbilityEnemyCategory enemyCategory, int value) => logicType switch
    {
        GeneralAbilityLogicType.UnitExpUp or GeneralAbilityLogicType.UnitAttackUp or GeneralAbilityLogicType.UnitHpUp
            or GeneralAbilityLogicType.HqHpUp or GeneralAbilityLogicType.HqAbilityPowerUp or GeneralAbilityLogicType.SkillPowerIncrementUp
            => new GeneralRatioUpParamaters(value, branch, enemyCategory, logicType),
        GeneralAbilityLogicType.UnitCostDown => new GeneralRatioDownParamaters(value, branch, enemyCategory, logicType),
        GeneralAbilityLogicType.HqAbilityRangeUp or GeneralAbilityLogicType.MaxSkillPowerUp
            => new GeneralLinearUpParamaters(value, branch, enemyCategory, logicType),
        GeneralAbilityLogicType.UnitMoveSpeedUp or GeneralAbilityLogicType.SkillPowerDefaultValueUp
            or GeneralAbilityLogicType.SkillPowerDestoryBonus or GeneralAbilityLogicType.SkillPowerEffectUp
            => new GeneralUpParameters(value, branch, enemyCategory, logicType),
        _ => throw new ArgumentException("動作未定義の部隊長特性:" + logicType),
    };

    /// <summary>Takes another bonus in: the sum of both, or the greater one.</summary>
    public abstract void Add(GeneralPassiveParamaters paramaters, bool overwrite);

    /// <summary>
    /// Merge first, then apply once: two cuts of 10 percent make 200 into 160 when added up, but
    /// 162 when applied in turn.
    /// </summary>
    public abstract int Calculate(int source);
}
