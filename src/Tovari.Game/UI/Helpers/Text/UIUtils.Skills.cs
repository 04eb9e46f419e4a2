using System.Text.RegularExpressions;

namespace Tovari;

/// <summary>
/// Creates the descriptions of skills. Their texts contain tokens for the parameters: "[X:秒]" is the first parameter of the skill, in seconds, and
/// "[12345.Y]" is the second parameter of another skill.
/// </summary>
public static partial class UIUtils
{
    private const string DefaultParameterColor = "b20000";
    private const string DefaultBaseColor = "1D1C19";
    private const string SecondsUnit = "秒";
    private const string IntegerUnit = "整数";

    /// <summary>Unit of a parameter that is the id of a card. The text shows the name of this card.</summary>
    private const string CardNameUnit = "ユニット名";

    /// <summary>The letters that stand for the parameters of a skill, in their order.</summary>
    private const string ParameterLetters = "XYZABC";

    /// <summary>The letter that stands for a value that the skill calculates.</summary>
    private const char ComputedValueLetter = 'V';

    /// <summary>
    /// Index of the letter V. <see cref="CalculateValue"/> recognizes the letter by this index, because it is higher than that of any parameter.
    /// </summary>
    private const int ComputedValueIndex = 99;

    private const int SimulationFramesPerSecond = 50;

    /// <summary>The skill ids of a card's evolution levels differ by 1 below this id, and by 10 from this id on.</summary>
    private const int FirstSkillIdWithStepTen = 10000000;

    /// <summary>Returns the description of a skill with its values for the level, in colour.</summary>
    public static string GetFlavor(SkillType type, int skillLevel, string? paramColor, string? baseColor)
    {
        var text = ReplaceTokens(type.Flavor, token =>
        {
            var skill = token.HasSkillId ? Master<SkillType>.GetOrDefault(token.SkillId) : type;
            var value = GetTokenText(skill, token)
                ?? AddUnit(FormatParameter(CalculateValue(skill!, skillLevel, token.Index), token.Unit), token.Unit);
            return AddColors(value, paramColor, baseColor);
        });
        return $"[{OrDefault(baseColor, DefaultBaseColor)}]{text}[-]";
    }

    public static string GetFlavor(CardAbilityParamaterType type, int cardLevel, int cardEvoLevel, string? paramColor, string? baseColor)
        => GetCardAbilityFlavor(type, cardLevel, cardEvoLevel, type.Value, paramColor, baseColor, null);

    public static string GetSkillDiffFlavor(
        CardAbilityParamaterType type, int cardLevel, int cardEvoLevel, int skillId, string? paramColor, string? baseColor)
        => GetCardAbilityFlavor(type, cardLevel, cardEvoLevel, type.Value, paramColor, baseColor, Master<SkillType>.GetOrDefault(skillId));

    /// <summary>Returns the description of a card's ability. If it raises the level of a skill, the text shows how much the values rise.</summary>
    public static string GetCardAbilityFlavor(
        CardAbilityParamaterType type, int cardLevel, int cardEvoLevel, int diffLevel, string? paramColor, string? baseColor, SkillType? skill)
        => type.LogicType == CardAbilityLogicType.UnitSkillLevelUp
            ? GetCardAbilitySkillDiffFlavor(type.Description, type.CardSymbolId, cardLevel, cardEvoLevel, diffLevel, paramColor, baseColor, skill)
            : $"[{OrDefault(baseColor, DefaultBaseColor)}]{type.Description}";

    /// <summary>
    /// Returns the description of <paramref name="skill"/> with its values and the amounts by which <paramref name="diffLevel"/> more levels raise
    /// them, such as "10(+2)秒". If the skill is null, returns <paramref name="description"/> with only these amounts.
    /// </summary>
    /// <param name="cardLevel">The level of the skill without the additional levels.</param>
    public static string GetCardAbilitySkillDiffFlavor(
        string description, int cardSymbolId, int cardLevel, int cardEvoLevel, int diffLevel, string? paramColor, string? baseColor,
        SkillType? skill)
    {
        var text = ReplaceTokens(skill?.Flavor ?? description, token =>
        {
            var source = FindSkill(token);
            if (GetTokenText(source, token) is { } word)
                return AddColors(word, paramColor, baseColor);
            var value = CalculateValue(source!, cardLevel, token.Index);
            var valueAfterLevelUp = CalculateValue(source!, cardLevel + diffLevel, token.Index);
            if (skill == null)
                return AddColors(AddUnit(FormatParameter(valueAfterLevelUp - value, token.Unit), token.Unit), paramColor, baseColor);
            var formatted = FormatParameter(value, token.Unit);
            // Rounded before the subtraction: an increase from 9.8 to 10.2 seconds would otherwise read "9(+0)秒".
            var difference = RoundDown(valueAfterLevelUp, token.Unit) - RoundDown(value, token.Unit);
            if (difference <= FixedPoint.ZERO)
                return AddUnit(formatted, token.Unit);
            if (FormatParameter(difference, token.Unit) is { Length: > 0 } addition)
                formatted += $"(+{addition})";
            return AddColors(AddUnit(formatted, token.Unit), paramColor, baseColor);
        });
        return $"[{OrDefault(baseColor, DefaultBaseColor)}]{text}";

        SkillType? FindSkill(Token token)
        {
            if (token.HasSkillId)
            {
                var step = token.SkillId < FirstSkillIdWithStepTen ? 1 : 10;
                return Master<SkillType>.GetOrDefault(skill != null ? token.SkillId : token.SkillId + step * (cardEvoLevel - 1));
            }
            if (skill != null)
                return skill;
            var cardSkill = Master<SkillType>.Get(Master<CardType>.Get(cardSymbolId * 100 + cardEvoLevel).SkillId);
            if (cardSkill.SkillLogicType == SkillLogicType.MultipleLogic)
                LogService.LogWarning("複合スキルなので、正常に説明文が表示できない可能性があります");
            return cardSkill;
        }
    }

    /// <summary>
    /// Returns the value of a parameter for the level. For an index after the last parameter, returns the value that the skill calculates.
    /// </summary>
    public static FixedPoint CalculateValue(SkillType type, int skillLevel, int effectsToFixedPointIndex)
    {
        if (effectsToFixedPointIndex < type.EffectsToFixedPoint.Length)
            return type.EffectsToFixedPoint[effectsToFixedPointIndex] + type.LevelUpRates[effectsToFixedPointIndex] * (skillLevel - 1);
        switch (type.SkillLogicType)
        {
            case SkillLogicType.Revival:
                return RevivalSkillLogic.CalcurateRevivalHpRate(type, skillLevel);
            case SkillLogicType.SelfDamage:
                return SelfDamageSkillLogic.CalculateDamageRate(type, skillLevel);
            default:
                LogService.LogWarning("スキルにVを取得するための関数が定義されていません");
                return FixedPoint.ZERO;
        }
    }

    /// <summary>Returns the display name of a parameter that isn't a number.</summary>
    public static string GetEffectsName(SkillType type, int effectsToFixedPointIndex)
    {
        var name = type.Effects[effectsToFixedPointIndex];
        return (type.SkillLogicType, name) switch
        {
            (SkillLogicType.Cure, nameof(AbnormalType.Poison)) => "毒",
            (SkillLogicType.InvalidWeak, nameof(WeakType.Fire)) => "火",
            (SkillLogicType.InvalidTrap, nameof(InvalidTrapSkillLogic.TrapType.ALL)) => "全て",
            (SkillLogicType.InvalidTrap, nameof(InvalidTrapSkillLogic.TrapType.TRAP_BOMB)) => "火の罠",
            (SkillLogicType.InvalidTrap, nameof(InvalidTrapSkillLogic.TrapType.TRAP_SPRING)) => "落とし穴",
            (SkillLogicType.InvalidTrap, nameof(InvalidTrapSkillLogic.TrapType.TRAP_BALL)) => "岩石の罠",
            (SkillLogicType.InvalidTrap, nameof(InvalidTrapSkillLogic.TrapType.TRAP_AMBUSH)) => "伏兵",
            (SkillLogicType.Cure or SkillLogicType.InvalidWeak or SkillLogicType.InvalidTrap, _) => "",
            _ => name,
        };
    }

    [GeneratedRegex(@"\[([^\]]+)\]")]
    private static partial Regex TokenPattern { get; }

    private static string ReplaceTokens(string text, Func<Token, string> getText)
        => TokenPattern.Replace(text, match => getText(new Token(match.Groups[1].Value)));

    /// <summary>Returns the text for a token that doesn't represent a number; null for a number.</summary>
    private static string? GetTokenText(SkillType? skill, Token token)
    {
        if (token.Index < 0)
        {
            LogService.LogError($"不適切な文字列を読み込んでいます。　{token.Letter}");
            return "";
        }
        if (skill == null)
            return "";
        // The numeric value of a word, such as the name of a trap, is 0.
        if (token.Index < skill.EffectsToFixedPoint.Length && skill.EffectsToFixedPoint[token.Index] == FixedPoint.ZERO)
            return GetEffectsName(skill, token.Index);
        return token.Unit == CardNameUnit ? Master<CardType>.Get(CalculateValue(skill, 1, token.Index).ToInt()).Name : null;
    }

    /// <summary>Formats a value without its unit. Durations are stored in frames. Returns an empty text for an unknown unit.</summary>
    private static string FormatParameter(FixedPoint value, string unit) => unit switch
    {
        "" => value.ToString(),
        SecondsUnit => ((int)(value.ToFloat() / SimulationFramesPerSecond)).ToString(),
        "実数" => (MathF.Floor(value.ToFloat() * 10) / 10).ToString("0.#"),
        IntegerUnit => value.ToInt().ToString(),
        _ => "",
    };

    /// <summary>Rounds seconds and integers as <see cref="FormatParameter"/> displays them. Leaves other values unchanged.</summary>
    private static FixedPoint RoundDown(FixedPoint value, string unit) => unit switch
    {
        SecondsUnit => FixedPoint.Create(value.ToInt() / SimulationFramesPerSecond * SimulationFramesPerSecond),
        IntegerUnit => FixedPoint.Create(value.ToInt()),
        _ => value,
    };

    private static string AddUnit(string value, string unit) => unit == SecondsUnit ? value + SecondsUnit : value;

    /// <summary>Ends the base colour of the text before the value, and starts it again after the value.</summary>
    private static string AddColors(string value, string? paramColor, string? baseColor)
        => $"[-][{OrDefault(paramColor, DefaultParameterColor)}]{value}[-][{OrDefault(baseColor, DefaultBaseColor)}]";

    private static string OrDefault(string? color, string defaultColor) => string.IsNullOrEmpty(color) ? defaultColor : color;

    /// <summary>The contents of a token: the id of a skill with a dot, a letter, any separator, and a unit. Only the letter is required.</summary>
    private readonly struct Token
    {
        public Token(string body)
        {
            var dot = body.IndexOf('.');
            if (dot >= 0)
            {
                HasSkillId = int.TryParse(body.AsSpan(0, dot), out var id);
                SkillId = id;
                if (!HasSkillId)
                    LogService.LogError("フレーバー内の数値書式が不正です。　");
            }
            var parameter = body[(dot + 1)..];
            Letter = parameter.Length > 0 ? parameter[0] : ' ';
            Unit = parameter.Length > 2 ? parameter[2..] : "";
        }

        public bool HasSkillId { get; }

        public int SkillId { get; }

        public char Letter { get; }

        public string Unit { get; }

        public int Index => Letter == ComputedValueLetter ? ComputedValueIndex : ParameterLetters.IndexOf(Letter);
    }
}
