/*
 * Derives a card's level from its experience and its battle values from that level. Hit points and
 * ability run through four steps in a fixed order: the level curve, the card's own abilities, the
 * percentage, and last the general's bonus. Without a player the last step is left out. The
 * experience table behind the level is built on first use and needs Type to be set.
 */
namespace Tovari;

/// <summary>What a card's units are worth at its level. With a player, the bonuses of his team's general count too.</summary>
public partial class Card
{
    /// <summary>
    /// Shared by the level cap, the level needed for evolution and the value curves, so a change
    /// moves them together.
    /// </summary>
    public const int EXTENSION_LV_BY_LIMIT_BREAK = 5;

    private const int FULL_PERCENTAGE = 1 << 10;

    /// <summary>In 1/1024.</summary>
    private int parameterPercentage = FULL_PERCENTAGE;

    private int[]? needExpList;

    /// <summary>
    /// With a MaxLv of 30 and 2 limit breaks, the cap is 40.
    /// </summary>
    public int CurrentMaxLevel => Type.MaxLv + EXTENSION_LV_BY_LIMIT_BREAK * LimitBreakCount;

    public int Level => CalculateLevel(Exp);

    public int SubAbilityValue =>
        ApplyPercentage(CalculateAbility(CreateCurve(Type.InitialSubAbility, Type.MaxSubAbility, Type.GetExtendedMaxSubAbilityArrayBytes()),
            CardAbilityLogicType.UnitSubAbilityUp));

    /// <summary>The units storm ahead when the assault begins.</summary>
    public bool IsAssault =>
        Type.Role != CardRole.Healer && Type.Branch is not (CardBranch.Archer or CardBranch.ArcheryCavalry or CardBranch.Catapult);

    private int[] NeedExpList => needExpList ??= CreateNeedExpList();

    /// <summary>
    /// Compares owner and id only, so copies with different experience are equal. Two nulls are
    /// equal too, but a null never equals a card.
    /// </summary>
    public static bool AreEqual(Card? a, Card? b) => a == b || a != null && b != null && a.OwnerId == b.OwnerId && a.Id == b.Id;

    public int Hp(Player? player, Team? team)
    {
        var hp = CalculateAbility(CreateCurve(Type.InitialHp, Type.MaxHp, Type.GetExtendedMaxHpArrayBytes()), CardAbilityLogicType.UnitHpUp);
        return ApplyGeneral(player, team, GeneralAbilityLogicType.UnitHpUp, ApplyPercentage(hp));
    }

    public int AbilityValue(Player? player, Team? team)
    {
        var value = CalculateAbility(
            CreateCurve(Type.InitialAbility, Type.MaxAbility, Type.GetExtendedMaxAbilityArrayBytes()), CardAbilityLogicType.UnitAbilityUp);
        return ApplyGeneral(player, team, GeneralAbilityLogicType.UnitAttackUp, ApplyPercentage(value));
    }

    /// <summary>
    /// Speed takes the bonuses of card and general but not parameterPercentage.
    /// </summary>
    public int Velocity(Player? player, Team? team) => ApplyGeneral(player, team, GeneralAbilityLogicType.UnitMoveSpeedUp,
        cardAbility.Calculate(Type.Velocity, CardAbilityLogicType.UnitMoveSpeedUp, AbilityEnemyCategory.None));

    /// <summary>The mana that a deployment takes.</summary>
    public int Size(Player? player, Team? team) => ApplyGeneral(player, team, GeneralAbilityLogicType.UnitCostDown, Type.InitialMana);

    public int GetSkillLevel() => cardAbility.Calculate(Level, CardAbilityLogicType.UnitSkillLevelUp, AbilityEnemyCategory.None);

    /// <summary>
    /// The 50 rounds to the nearest 1/1024: 110 gives 112690 / 100 = 1126, and 100 gives exactly
    /// 1024.
    /// </summary>
    public void SetParameterPercentage(int percentage) => parameterPercentage = (percentage * FULL_PERCENTAGE + 50) / 100;

    /// <summary>Stops at the beginning of the highest level.</summary>
    public void AddExp(int addExp, ResourceChangeReason reason, string comm) => Exp = Math.Min(Exp + addExp, NeedExpList[^1]);

    /// <summary>The experience from which on a card has the level.</summary>
    public int GetNeedExpByLevel(int level) => NeedExpList[Math.Clamp(level, 1, CurrentMaxLevel) - 1];

    public int CalculateLevel(int exp)
    {
        // The table must ascend. A miss returns the complement of the first greater entry's index,
        // which equals the level: with 0, 6, 31, an exp of 10 gives ~2 and so level 2, while 6 is
        // found at index 1 and also gives level 2.
        var index = Array.BinarySearch(NeedExpList, exp);
        return index >= 0 ? index + 1 : ~index;
    }

    private int[] CreateNeedExpList()
    {
        var list = new int[CurrentMaxLevel];
        // Entry 0 stays 0, so level 1 needs no experience.
        for (var level = 1; level < list.Length; level++)
        {
            // Shifts bind more loosely than sums. Each step adds about (level +
            // LevelCorrectionValue / 256)² * ExpCoefficient / 256, in integers only. With a
            // correction of 0 and a coefficient of 1600, level 1 has x = 128 and square = 32,
            // which adds 6; level 2 adds 25, so the table begins 0, 6, 31.
            var x = 256 * level + Type.LevelCorrectionValue + 1 >> 1;
            var square = x * x + 256 >> 9;
            list[level] = list[level - 1] + (square * (Type.ExpCoefficient + 8 >> 4) + 256 >> 9);
        }
        return list;
    }

    private LevelProportionalValue CreateCurve(int initValue, int maxValue, ArraySegment<byte>? extensions) =>
        new(Type.MaxLv, initValue, maxValue, EXTENSION_LV_BY_LIMIT_BREAK, FlatArray.ReadNumbers<int>(extensions));

    private int CalculateAbility(LevelProportionalValue curve, CardAbilityLogicType logicType) =>
        cardAbility.Calculate(curve.GetValue(Level), logicType, AbilityEnemyCategory.None);

    /// <summary>Rounds up.</summary>
    private int ApplyPercentage(int value) => value * parameterPercentage + FULL_PERCENTAGE - 1 >> 10;

    /// <summary>
    /// A null player ends the whole chain, Calculate included, and the value comes back unchanged.
    /// </summary>
    private int ApplyGeneral(Player? player, Team? team, GeneralAbilityLogicType logicType, int value) =>
        player?.GetGeneralPassiveParamaters(team, logicType, Type.Branch).Calculate(value) ?? value;
}
