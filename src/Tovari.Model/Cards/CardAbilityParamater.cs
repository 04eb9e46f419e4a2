namespace Tovari;

/// <summary>A bonus from a card's unlocked abilities. <see cref="Add"/> combines bonuses of the same kind.</summary>
public abstract class CardAbilityParamater(int value, AbilityEnemyCategory enemyCategory, CardAbilityLogicType logicType)
{
    public AbilityEnemyCategory EnemyCategory { get; } = enemyCategory;

    public CardAbilityLogicType LogicType { get; } = logicType;

    public int Value { get; private set; } = Math.Max(0, value);

    public static CardAbilityParamater Create(CardAbilityLogicType logicType, AbilityEnemyCategory enemyCategory, int value) => logicType switch
    {
        CardAbilityLogicType.UnitAbilityUp or CardAbilityLogicType.UnitHpUp or CardAbilityLogicType.UnitSubAbilityUp
            => new CardRatioUpParameters(value, enemyCategory, logicType),
        CardAbilityLogicType.UnitMoveSpeedUp or CardAbilityLogicType.UnitSkillLevelUp or CardAbilityLogicType.UnitWeakDamageUp
            => new CardUpParameters(value, enemyCategory, logicType),
        _ => throw new ArgumentException("動作未定義の将兵アビリティ:" + logicType),
    };

    /// <summary>Combines the bonus with another one: adds both or, if <paramref name="overwrite"/> is set, keeps the greater one.</summary>
    public void Add(CardAbilityParamater paramaters, bool overwrite) =>
        Value = Math.Max(0, overwrite ? Math.Max(Value, paramaters.Value) : Value + paramaters.Value);

    public abstract int Calculate(int source);
}

/// <summary>Raises a value by a percentage and rounds up.</summary>
public class CardRatioUpParameters(int value, AbilityEnemyCategory enemyCategory, CardAbilityLogicType logicType)
    : CardAbilityParamater(value, enemyCategory, logicType)
{
    public override int Calculate(int source) => (source * (Value + 100) + 99) / 100;
}

/// <summary>Adds an amount to a value.</summary>
public class CardUpParameters(int value, AbilityEnemyCategory enemyCategory, CardAbilityLogicType logicType)
    : CardAbilityParamater(value, enemyCategory, logicType)
{
    public override int Calculate(int source) => source + Value;
}
