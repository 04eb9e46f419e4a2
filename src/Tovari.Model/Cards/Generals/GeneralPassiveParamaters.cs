namespace Tovari;

/// <summary>Identifies a kind of bonus. Bonuses with the same key are combined.</summary>
public readonly record struct GeneralPassiveParamatersKey(GeneralAbilityLogicType LogicType, CardBranch Branch, AbilityEnemyCategory EnemyCategory);

/// <summary>A bonus that a general gives. Bonuses of the same kind are combined into one before they are applied.</summary>
[WireType]
public abstract class GeneralPassiveParamaters(CardBranch branch, AbilityEnemyCategory enemyCategory, GeneralAbilityLogicType logicType)
    : GeneralAbilityParamaters
{
    /// <summary>The branch whose units have the bonus; None for a bonus that isn't given to units.</summary>
    public CardBranch Branch { get; set; } = branch;

    public AbilityEnemyCategory EnemyCategory { get; set; } = enemyCategory;

    public GeneralAbilityLogicType LogicType { get; set; } = logicType;

    public int Value { get; set; }

    public static GeneralPassiveParamaters Create(GeneralAbilityLogicType logicType, CardBranch branch, int value) =>
        Create(logicType, branch, AbilityEnemyCategory.None, value);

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

    /// <summary>Returns the bonuses of an ability, one for each branch or kind of enemy. Abilities that trigger a skill have none.</summary>
    /// <param name="paramaters">Not a <see cref="MultipleGeneralPassiveParamaters"/>: callers pass its elements one by one.</param>
    public static IEnumerable<GeneralPassiveParamaters> GetBonuses(GeneralAbilityParamaters? paramaters) => paramaters switch
    {
        GeneralPassiveParamaters bonus => [bonus],
        GeneralPassiveParamatersForMultiBranch multi => multi.Branches.Select(branch => Create(multi.LogicType, branch, multi.Value)),
        GeneralPassiveParamatersForMultiEnemyCategores multi =>
            multi.EnemyCategores.Select(category => Create(multi.LogicType, CardBranch.None, category, multi.Value)),
        _ => [],
    };

    /// <summary>Combines the bonus with another one: adds both or, if <paramref name="overwrite"/> is set, keeps the greater one.</summary>
    public abstract void Add(GeneralPassiveParamaters paramaters, bool overwrite);

    public abstract int Calculate(int source);
}

/// <summary>Raises a value by a percentage.</summary>
public class GeneralRatioUpParamaters : GeneralPassiveParamaters
{
    public GeneralRatioUpParamaters(int value, CardBranch branch, AbilityEnemyCategory enemyCategory, GeneralAbilityLogicType logicType)
        : base(branch, enemyCategory, logicType) => Value = Math.Max(0, value);

    public override void Add(GeneralPassiveParamaters paramaters, bool overwrite) =>
        Value = Math.Max(0, overwrite ? Math.Max(Value, paramaters.Value) : Value + paramaters.Value);

    public override int Calculate(int source) => source * (Value + 100) / 100;
}

/// <summary>Lowers a value by a percentage.</summary>
public class GeneralRatioDownParamaters : GeneralPassiveParamaters
{
    public GeneralRatioDownParamaters(int value, CardBranch branch, AbilityEnemyCategory enemyCategory, GeneralAbilityLogicType logicType)
        : base(branch, enemyCategory, logicType) => Value = Math.Min(100, value);

    public override void Add(GeneralPassiveParamaters paramaters, bool overwrite) =>
        Value = Math.Min(100, overwrite ? Math.Max(Value, paramaters.Value) : Value + paramaters.Value);

    public override int Calculate(int source) => (100 - Value) * source / 100;
}

/// <summary>Adds an amount, which may be negative.</summary>
public class GeneralLinearUpParamaters : GeneralPassiveParamaters
{
    public GeneralLinearUpParamaters(int value, CardBranch branch, AbilityEnemyCategory enemyCategory, GeneralAbilityLogicType logicType)
        : base(branch, enemyCategory, logicType) => Value = value;

    public override void Add(GeneralPassiveParamaters paramaters, bool overwrite) =>
        Value = overwrite ? Math.Max(0, Math.Max(Value, paramaters.Value)) : Value + paramaters.Value;

    public override int Calculate(int source) => source + Value;
}

/// <summary>Adds an amount, which is never negative.</summary>
public class GeneralUpParameters : GeneralPassiveParamaters
{
    public GeneralUpParameters(int value, CardBranch branch, AbilityEnemyCategory enemyCategory, GeneralAbilityLogicType logicType)
        : base(branch, enemyCategory, logicType) => Value = Math.Max(0, value);

    public override void Add(GeneralPassiveParamaters paramaters, bool overwrite) =>
        Value = Math.Max(0, overwrite ? Math.Max(Value, paramaters.Value) : Value + paramaters.Value);

    public override int Calculate(int source) => source + Value;
}

/// <summary>The same bonus for several branches, or for all branches if the array is null.</summary>
[WireType]
public class GeneralPassiveParamatersForMultiBranch(GeneralAbilityLogicType logicType, int value, CardBranch[]? branches) : GeneralAbilityParamaters
{
    public GeneralAbilityLogicType LogicType { get; set; } = logicType;

    private CardBranch[]? branches = branches;

    public CardBranch[] Branches => branches ??= Enum.GetValues<CardBranch>();

    public int Value { get; set; } = value;
}

/// <summary>The same bonus against several kinds of enemies, or against all kinds if the array is null.</summary>
[WireType]
public class GeneralPassiveParamatersForMultiEnemyCategores(GeneralAbilityLogicType logicType, int value, AbilityEnemyCategory[]? enemyCategores)
    : GeneralAbilityParamaters
{
    public GeneralAbilityLogicType LogicType { get; set; } = logicType;

    private AbilityEnemyCategory[]? enemyCategores = enemyCategores;

    public AbilityEnemyCategory[] EnemyCategores => enemyCategores ??= Enum.GetValues<AbilityEnemyCategory>();

    public int Value { get; set; } = value;
}

/// <summary>Several bonuses of one ability.</summary>
[WireType]
public class MultipleGeneralPassiveParamaters(List<GeneralAbilityParamaters> paramaters) : GeneralAbilityParamaters
{
    public List<GeneralAbilityParamaters> Paramaters { get; set; } = paramaters;
}
