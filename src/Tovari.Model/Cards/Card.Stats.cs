namespace Tovari;

/// <summary>The values of a card's units. If they are calculated for a player, they include the bonuses of his generals.</summary>
public partial class Card
{
    private const int FIXED_POINT_ONE = 1 << 10;
    private const int FRAMES_PER_SECOND = 50;

    private LevelProportionalValue? cachedHp;
    private LevelProportionalValue? cachedAbilityValue;
    private LevelProportionalValue? cachedSubAbilityValue;
    private LevelProportionalValue? cachedStrength;

    /// <summary>Factor for hit points and ability values of the units; 1024 stands for 100 %.</summary>
    private int parameterPercentage = FIXED_POINT_ONE;

    /// <summary>The combat rating that players see.</summary>
    public int Strength => (cachedStrength ??= Type.Strength()).GetValue(Level);

    public int FinalMaxStrength => Type.FinalCardType().Strength().GetMaxValue();

    public int SubAbilityValue => CalcSubAbilityValue((cachedSubAbilityValue ??= Type.SubAbilityValue()).GetValue(Level));

    /// <summary>The value at the regular maximum level (without limit breaks) of the last evolution stage.</summary>
    public int FinalMaxSubAbilityValue => ApplyCardAbility(Type.FinalCardType().MaxSubAbility, CardAbilityLogicType.UnitSubAbilityUp);

    /// <summary>Whether the units first run straight ahead when they are sent into battle.</summary>
    public bool IsAssault =>
        Type.Role != CardRole.Healer && Type.Branch is not (CardBranch.Archer or CardBranch.ArcheryCavalry or CardBranch.Catapult);

    /// <summary>Like <see cref="IsAssault"/>, for units that arrive as reinforcements.</summary>
    public bool IsAssaultOnReinforece => Type.Role != CardRole.Healer;

    public int Hp(Player? player, Team? team) => Hp(player, team, Level);

    public int Hp(Player? player, Team? team, int level) => CalcHp((cachedHp ??= Type.Hp()).GetValue(level), player, team);

    public int FinalMaxHp(Player? player, Team? team) => CalcHp(Type.FinalCardType().Hp().GetMaxValue(), player, team);

    public int CalcHp(int hp, Player? player, Team? team) => ApplyGeneralAbility(
        player, team, GeneralAbilityLogicType.UnitHpUp, ApplyPercentage(ApplyCardAbility(hp, CardAbilityLogicType.UnitHpUp)));

    /// <summary>Returns the value of the units' main ability, such as the damage of a hit.</summary>
    public int AbilityValue(Player? player, Team? team) => AbilityValue(player, team, Level);

    public int AbilityValue(Player? player, Team? team, int level) =>
        CalcAbilityValue((cachedAbilityValue ??= Type.AbilityValue()).GetValue(level), player, team);

    public int FinalMaxAbilityValue(Player? player, Team? team) =>
        CalcAbilityValue(Type.FinalCardType().AbilityValue().GetMaxValue(), player, team);

    public int CalcAbilityValue(int abilityValue, Player? player, Team? team) => ApplyGeneralAbility(
        player, team, GeneralAbilityLogicType.UnitAttackUp, ApplyPercentage(ApplyCardAbility(abilityValue, CardAbilityLogicType.UnitAbilityUp)));

    public int CalcSubAbilityValue(int subAbilityValue) =>
        ApplyPercentage(ApplyCardAbility(subAbilityValue, CardAbilityLogicType.UnitSubAbilityUp));

    public int AbilityValuePerSecond(Player? player, Team? team) => AbilityValue(player, team) * FRAMES_PER_SECOND / Type.AbilityWait;

    public int Velocity(Player? player, Team? team) =>
        ApplyGeneralAbility(player, team, GeneralAbilityLogicType.UnitMoveSpeedUp, ApplyCardAbility(Type.Velocity, CardAbilityLogicType.UnitMoveSpeedUp));

    /// <summary>Returns the mana cost of deploying the card.</summary>
    public int Size(Player? player, Team? team) => ApplyGeneralAbility(player, team, GeneralAbilityLogicType.UnitCostDown, Type.InitialMana);

    /// <summary>Returns the mana cost of a single unit, rounded down.</summary>
    public int UnitSize(Player? player, Team? team) => Size(player, team) / Type.UnitTotalCount;

    public int GetSkillLevel() => ApplyCardAbility(Level, CardAbilityLogicType.UnitSkillLevelUp);

    /// <summary>Scales hit points and ability values of the units. The percentage isn't serialized.</summary>
    public void SetParameterPercentage(int percentage) => parameterPercentage = (percentage * FIXED_POINT_ONE + 50) / 100;

    /// <summary>Returns how many of the card's units fit into the remaining reinforcement capacity.</summary>
    public int CalcReinforcementUnitCount(int remainingCost) =>
        Type.GetUnitCost() is not 0 and var cost ? Math.Clamp(remainingCost / cost, 0, Type.UnitTotalCount) : 0;

    public int CalcReinforcementCost(int remainingCost) => Type.GetUnitCost() * CalcReinforcementUnitCount(remainingCost);

    private void ClearCachedValues() => (cachedHp, cachedAbilityValue, cachedSubAbilityValue, cachedStrength) = (null, null, null, null);

    private int ApplyCardAbility(int value, CardAbilityLogicType logicType) =>
        cardAbility.Calculate(value, logicType, AbilityEnemyCategory.None);

    /// <summary>Scales a value by <see cref="parameterPercentage"/> and rounds up.</summary>
    private int ApplyPercentage(int value) => value * parameterPercentage + FIXED_POINT_ONE - 1 >> 10;

    private int ApplyGeneralAbility(Player? player, Team? team, GeneralAbilityLogicType logicType, int value) =>
        player?.GetGeneralPassiveParamaters(team, logicType, Type.Branch).Calculate(value) ?? value;
}
