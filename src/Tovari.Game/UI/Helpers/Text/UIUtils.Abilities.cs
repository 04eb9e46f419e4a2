/*
 * Turns the ability numbers of cards, generals, skills and headquarters into display text and
 * picks the matching icon and sprite names. For a card's ability, the public methods work out a
 * value for a level or a concrete card and pass it to a formatter that switches on a Japanese word
 * from the card's data; the icon methods switch on the same word. An enumeration value without a
 * case gives a fallback such as an empty string, except in GetBranchDescription, which throws. No
 * state is kept, so calls can come in any order.
 */
namespace Tovari;

/// <summary>
/// Returns values and icons of the abilities of cards and generals. A word in the master record of a card determines how its value is formatted.
/// </summary>
public static partial class UIUtils
{
    /// <summary>
    /// Converts durations stored in simulation frames: 50 frames make a second, so a value of 150
    /// is shown as "3 秒".
    /// </summary>
    private const float SecondsPerSimulationFrame = 0.02f;

    /// <param name="generalPassivePlayer">The player whose generals' permanent bonuses are included; null for none.</param>
    public static string ToAbilityValueString(CardType cardType, int level, Player? generalPassivePlayer)
    {
        var value = cardType.AbilityValue().GetValue(level);
        // Without a player the whole conditional chain is null, including Calculate, and the plain
        // value of the level is shown. With a player, the UnitAttackUp bonuses for the card's
        // branch are applied, and no team is given.
        return ToAbilityValueStringInternal(cardType, generalPassivePlayer
            ?.GetGeneralPassiveParamaters((Team?)null, GeneralAbilityLogicType.UnitAttackUp, cardType.Branch).Calculate(value) ?? value);
    }

    /// <summary>
    /// Takes the value from the card itself instead of from a type and level, and passes the team
    /// on, so that bonuses can depend on it.
    /// </summary>
    public static string ToAbilityValueString(Card card, Player? generalPassivePlayer, Team? generalPassiveTeam)
        => ToAbilityValueStringInternal(card.Type, card.AbilityValue(generalPassivePlayer, generalPassiveTeam));

    /// <summary>
    /// For "停止範囲" the division is an integer one and the sum is formed before the text is appended:
    /// 25 with a target range of 3 gives "5 マス". The last case must stay exactly value.ToString(),
    /// because ToAbilityAmount compares with that text to recognise a plain number.
    /// </summary>
    public static string ToAbilityValueStringInternal(CardType cardType, int value) => cardType.AbilityValueDescription switch
    {
        "秒数" => FormatValue(value * SecondsPerSimulationFrame) + " 秒",
        "停止範囲" => value / 10 + cardType.TargetRange + " マス",
        "毒ダメージ" => ToPoisonString(value),
        "ダメージ無効" or "攻撃速度上昇量" or "攻撃力上昇量" => value + " %",
        _ => value.ToString(),
    };

    /// <summary>Like <see cref="ToAbilityValueStringInternal"/>, but plain numbers have thousands separators.</summary>
    public static string ToAbilityAmount(CardType cardType, int value)
        => ToAbilityValueStringInternal(cardType, value) is var text && text == value.ToString() ? ToAmount(value) : text;

    public static string ToSubAbilityValueString(CardType cardType, int level)
    {
        // Unlike the main ability, this value takes no bonuses of generals into account.
        var value = cardType.SubAbilityValue().GetValue(level);
        // These words are a separate set from those of the main ability. Dividing by 2f keeps the
        // half: a knockback of 3 is shown as "1.5 マス".
        return cardType.SubAbilityValueDescription switch
        {
            "吹き飛ばし距離" => FormatValue(value / 2f) + " マス",
            "眷属化" or "召喚ゾンビ数" => value + "体",
            "毒ダメージ" => ToPoisonString(value),
            _ => value.ToString(),
        };
    }

    /// <summary>
    /// Switches on the same word as ToAbilityValueStringInternal, so a new word may need a case in
    /// both. Words without one here, such as "秒数", get the attack icon.
    /// </summary>
    public static IconType ToAbilityValueIcon(CardType cardType, int level) => cardType.AbilityValueDescription switch
    {
        "回復量" => IconType.Heal,
        "停止範囲" => IconType.Stop,
        "毒ダメージ" => IconType.Poison,
        _ => IconType.Attack,
    };

    /// <summary>
    /// "最大操作数" has an icon here but no unit in ToSubAbilityValueString, where it is shown as a
    /// plain number.
    /// </summary>
    public static IconType ToSubAbilityValueIcon(CardType cardType, int level) => cardType.SubAbilityValueDescription switch
    {
        "召喚ゾンビ数" or "眷属化" => IconType.Zombie,
        "最大操作数" => IconType.Magic,
        "毒ダメージ" => IconType.Poison,
        _ => IconType.Attack,
    };

    public static string ToCardAbilityIconName(CardAbilityLogicType type) => type switch
    {
        CardAbilityLogicType.UnitAbilityUp => "general_attack_up",
        CardAbilityLogicType.UnitMoveSpeedUp => "general_speed_up",
        CardAbilityLogicType.UnitHpUp => "general_life_up",
        CardAbilityLogicType.UnitSubAbilityUp => "card_ability_sub_ability_up",
        CardAbilityLogicType.UnitSkillLevelUp => "card_ability_skill_up",
        CardAbilityLogicType.UnitWeakDamageUp => "card_ability_weak_damage_up",
        _ => "",
    };

    /// <summary>
    /// The colour follows the kind of bonus. UnitSubAbilityUp alone also depends on the branch:
    /// green, as for hit points, if the owner is a war elephant, otherwise red, as for
    /// UnitAbilityUp.
    /// </summary>
    public static string ToCardAbilityIconBackgroundName(CardAbilityLogicType type, CardBranch ownerBranch) => type switch
    {
        CardAbilityLogicType.UnitAbilityUp => "ability_button_red",
        CardAbilityLogicType.UnitMoveSpeedUp => "ability_button_blue",
        CardAbilityLogicType.UnitHpUp => "ability_button_green",
        CardAbilityLogicType.UnitSubAbilityUp => ownerBranch == CardBranch.WarElephant ? "ability_button_green" : "ability_button_red",
        CardAbilityLogicType.UnitSkillLevelUp or CardAbilityLogicType.UnitWeakDamageUp => "ability_button_yellow",
        _ => "",
    };

    public static string ToCardAbilityValueDisplayString(CardAbilityParamaterType type)
        => ToCardAbilityValueDisplayString(type.LogicType, type.Value);

    public static string ToCardAbilityValueDisplayString(CardAbilityParamater paramater)
        => ToCardAbilityValueDisplayString(paramater.LogicType, paramater.Value);

    /// <summary>
    /// The two overloads above unpack their argument and end here. The last formatted case divides
    /// by 100 and shows at most two decimals: 50 gives "+0.5倍" and 125 gives "+1.25倍". It adds a
    /// plus sign for zero too, while a negative number brings its own minus.
    /// </summary>
    public static string ToCardAbilityValueDisplayString(CardAbilityLogicType logicType, int value) => logicType switch
    {
        CardAbilityLogicType.UnitAbilityUp or CardAbilityLogicType.UnitHpUp or CardAbilityLogicType.UnitSubAbilityUp
            => ChangeValueDecorationPlus(value) + "%",
        CardAbilityLogicType.UnitMoveSpeedUp or CardAbilityLogicType.UnitSkillLevelUp => ChangeValueDecorationPlus(value),
        CardAbilityLogicType.UnitWeakDamageUp => $"{(value >= 0 ? "+" : "")}{value / 100f:0.##}倍",
        _ => "",
    };

    /// <summary>
    /// UnitAttackUp, UnitHpUp and UnitMoveSpeedUp share their icons with the card abilities in
    /// ToCardAbilityIconName.
    /// </summary>
    public static string ToGeneralAbilityIconName(GeneralAbilityLogicType type) => type switch
    {
        GeneralAbilityLogicType.UnitExpUp => "general_exp_up",
        GeneralAbilityLogicType.UnitAttackUp => "general_attack_up",
        GeneralAbilityLogicType.UnitHpUp => "general_life_up",
        GeneralAbilityLogicType.UnitCostDown => "general_cost_down",
        GeneralAbilityLogicType.HqHpUp => "general_hq_life",
        GeneralAbilityLogicType.HqAbilityPowerUp => "general_efect_up",
        GeneralAbilityLogicType.HqAbilityRangeUp => "general_area_up",
        GeneralAbilityLogicType.MaxSkillPowerUp => "general_skill_max_up",
        GeneralAbilityLogicType.SkillPowerIncrementUp => "general_skill_up",
        GeneralAbilityLogicType.UnitMoveSpeedUp => "general_speed_up",
        GeneralAbilityLogicType.SkillPowerDefaultValueUp => "general_skill_default_up",
        GeneralAbilityLogicType.SkillPowerDestoryBonus => "general_building_destroy_skill_up",
        _ => "",
    };

    public static string ToGeneralAbilityIconName(SkillLogicType type) => type == SkillLogicType.SummonUnit ? "general_reinforce" : "";

    /// <summary>
    /// The bright variant differs by its suffix: a SecretPlan skill at its maximum gives
    /// "skill_num_active_bright".
    /// </summary>
    public static string ToSkillPowerIcon(SkillType type, bool isMax) => GetSkillPointIconSpriteName(type) + (isMax ? "_bright" : "");

    public static string GetSkillPointIconSpriteName(SkillType type) => type.SkillKind switch
    {
        SkillKind.NormalPlan => "skill_num_passive",
        SkillKind.SecretPlan => "skill_num_active",
        _ => "",
    };

    public static string GetSkillKindDescriptionSpriteName(SkillType type) => type.SkillKind switch
    {
        SkillKind.NormalPlan => "card_detail_text_4",
        SkillKind.SecretPlan => "card_detail_text_5",
        _ => "不明",
    };

    public static string GetBranchDescription(CardBranch branch)
    {
        // Each branch needs a case here and a text under the resulting key, for example
        // "BRANCH_DESCRIPTION_RAM". A branch without a case throws instead of showing an empty
        // description.
        var key = branch switch
        {
            CardBranch.Soldier => "SOLDIER",
            CardBranch.Archer => "ARCHER",
            CardBranch.HeavySoldier => "HEAVY_SOLDIER",
            CardBranch.Bandit => "BANDIT",
            CardBranch.Ram => "RAM",
            CardBranch.Cavalry => "CAVALRY",
            CardBranch.ArcheryCavalry => "ARCHERY_CAVALRY",
            CardBranch.Medic => "MEDIC",
            CardBranch.Catapult => "CATAPULT",
            CardBranch.WarElephant => "WAR_ELEPHANT",
            CardBranch.Mage => "MAGE",
            CardBranch.Berserker => "BERSERKER",
            CardBranch.HeavyCavalry => "HEAVY_CAVALRY",
            _ => throw new ArgumentException("Unknown Branch:" + branch),
        };
        return UIStrings.Get("BRANCH_DESCRIPTION_" + key);
    }

    /// <summary>Returns a description of the ability of the general's headquarters, with its current strength and range.</summary>
    public static string GetHqLongFlavor(General general, Player player)
    {
        // The general's type must have a headquarters ability. The exclamation mark merely
        // silences the compiler; null would fail on the next line.
        var ability = general.Type.HqAbilityType!;
        // The master text carries the two placeholders in brackets, and a text without them stays
        // as it is. The range is converted by shape first, so a circle with a raw range of 5 reads
        // 2.5.
        return ability.LongFlavor
            .Replace("[効果量]", ability.GetPower(player, general).ToString())
            .Replace("[効果範囲]", FormatValue(ToDisplayValue(ability.GeometryType, ability.GetRangeA(player, general))));
    }

    /// <summary>Returns the radius or width for display, in squares of 2×2 cells, or -1 if the shape has no size.</summary>
    public static float ToDisplayValue(HqAbilityGeometryType type, int rangeA) => type switch
    {
        HqAbilityGeometryType.Circle or HqAbilityGeometryType.Fan => rangeA * 0.5f,
        HqAbilityGeometryType.Line => rangeA,
        _ => -1,
    };

    public static string ToDisplayString(HqAbilityGeometryType type, int rangeA)
    {
        // Must cover the same shapes as ToDisplayValue. Null marks a shape without a size, so that
        // the -1 from there doesn't reach the player.
        var shape = type switch
        {
            HqAbilityGeometryType.Circle => "円形 半径",
            HqAbilityGeometryType.Fan => "扇型 半径",
            HqAbilityGeometryType.Line => "直線 幅",
            _ => null,
        };
        // A circle with a range of 5 gives "円形 半径2.5マス", a line with 3 gives "直線 幅3マス".
        return shape == null ? "" : $"{shape}{ToDisplayValue(type, rangeA):0.#}マス";
    }

    /// <summary>Formats a value with at most seven digits, which hides rounding errors.</summary>
    private static string FormatValue(float value) => value.ToString("G7");

    /// <summary>
    /// Damage per second is the damage of one hit times the hits per second. Converting to a whole
    /// number after the multiplication keeps a fraction in the rate from being cut off too early.
    /// </summary>
    private static string ToPoisonString(int value) => (FieldElement.POISON_COUNT_PER_SECOND * value).ToInt() + " / 秒";
}
