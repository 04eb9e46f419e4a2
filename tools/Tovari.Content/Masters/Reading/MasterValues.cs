/*
 * Turns the text of a cell into an object of the type that the caller asks for. Parse tries the
 * table of parsers first, then enums, arrays, lists and dictionaries, whose items go through Parse
 * again. The parsers of rewards, prizes and conditions split their text at spaces and pass the
 * words to ParseEnum and ParseNumber. Bad text leads to a FormatException, which MasterEntry.Read
 * reports at the cell. Prizes are checked against the stamps and items that exist at that moment,
 * so these must be loaded first.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Tovari.Engine;
using Velmora;

namespace Tovari.Content;

/// <summary>Converts the text of cells to values. The message of a <see cref="FormatException"/> explains what is wrong with the text.</summary>
internal static partial class MasterValues
{
    private const string ItemExample = "Write for example \"Gem 10\", or \"EvolutionMaterial 80000101 x2\" with the item's id and the amount.";
    private const char ListSeparator = ';';
    private const char KeySeparator = ':';

    /// <summary>The prefix of the names of all statues.</summary>
    private const string StatuePrefix = "Statue";

    /// <summary>
    /// Each function must return exactly the type of its key, because MasterEntry.Read tests the
    /// result with "is T" and would silently use the fallback for an int in a long field. In
    /// strings, a backslash followed by n becomes a line break, because files are split into
    /// records at real ones.
    /// </summary>
    private static readonly Dictionary<Type, Func<string, object>> Parsers = new()
    {
        [typeof(string)] = text => text.Replace("\\n", "\n"),
        [typeof(bool)] = text => text switch
        {
            "yes" => true,
            "no" => false,
            _ => throw new FormatException($"'{text}' isn't yes or no"),
        },
        [typeof(byte)] = text => ParseNumber<byte>(text),
        [typeof(sbyte)] = text => ParseNumber<sbyte>(text),
        [typeof(ushort)] = text => ParseNumber<ushort>(text),
        [typeof(int)] = text => ParseNumber<int>(text),
        [typeof(long)] = ParseLong,
        [typeof(DateTime)] = text => ParseDate(text),
        [typeof(TimeSpan)] = text => new TimeSpan((long)ParseLong(text)),
        [typeof(FixedPoint)] = ParseFixedPoint,
        [typeof(SkillTargetFinder)] = ParseTargetFinder,
        [typeof(StoryMedalReward)] = ParseStoryMedalReward,
        [typeof(ClearTimeReward)] = ParseTimeReward,
        [typeof(CampaignReleaseCondition)] = ParseReleaseCondition,
        [typeof(ItemSet)] = ParseItemSet,
    };

    /// <summary>
    /// Items of arrays and lists are checked recursively, so int[][] passes. The key and value
    /// types of a dictionary aren't checked.
    /// </summary>
    public static bool CanParse(Type type) =>
        type.IsEnum || Parsers.ContainsKey(type) || (GetItemType(type) is { } item && CanParse(item))
        || (type.IsGenericType && type.IsAssignableTo(typeof(IDictionary)));

    public static object Parse(string text, Type type)
    {
        if (Parsers.TryGetValue(type, out var parse))
            return parse(text);
        if (type.IsEnum)
            return ParseEnum(text, type);
        if (type.IsArray)
            return ParseList(text, type.GetElementType()!);
        // ParseList returns an Array, which is passed as the single argument of the list's
        // constructor; an object[] would be spread over several parameters. Types that reach the
        // last branch must be dictionaries.
        return GetItemType(type) is { } item ? Activator.CreateInstance(type, ParseList(text, item))! : ParseDictionary(text, type);
    }

    /// <summary>Returns the type of the items in an array or list; null for other types.</summary>
    private static Type? GetItemType(Type type) =>
        type.IsArray ? type.GetElementType() : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;

    /// <summary>
    /// Compares the exact names first, because Enum.Parse alone also accepts numbers: "3" would
    /// become a value even if no name belongs to it.
    /// </summary>
    private static object ParseEnum(string text, Type type) =>
        Enum.GetNames(type).Contains(text)
            ? Enum.Parse(type, text)
            : throw new FormatException($"There is no {type.Name} '{text}'{Spelling.FormatSuggestion(text, Enum.GetNames(type))}");

    private static Array ParseList(string text, Type type)
    {
        // Blank items are dropped, so "1; 2;" gives two values and ";" gives an empty array
        // instead of an error.
        var items = text.Split(ListSeparator, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var list = Array.CreateInstance(type, items.Length);
        for (var i = 0; i < items.Length; i++)
            list.SetValue(Parse(items[i], type), i);
        return list;
    }

    private static IDictionary ParseDictionary(string text, Type type)
    {
        var dictionary = (IDictionary)Activator.CreateInstance(type)!;
        var types = type.GetGenericArguments();
        foreach (var item in text.Split(ListSeparator, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            // Splits at the first colon only, so the value can contain more of them: "1:2:3" has
            // the key 1 and the value 2:3.
            var pair = item.Split(KeySeparator, 2, StringSplitOptions.TrimEntries);
            if (pair.Length < 2)
                throw new FormatException($"'{item}' should be written as key{KeySeparator}value");
            // If a key is repeated, the last value wins.
            dictionary[Parse(pair[0], types[0])] = Parse(pair[1], types[1]);
        }
        return dictionary;
    }

    /// <param name="otherForms">The other valid forms of the text, which are added to the error message.</param>
    private static T ParseNumber<T>(string text, string otherForms = "") where T : struct, INumber<T>, IMinMaxValue<T>
    {
        if (T.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number))
            return number;
        // BigInteger has no upper limit, so it distinguishes numbers that don't fit from text that
        // isn't a number: for a byte, 300 is out of range, but 3.5 isn't a whole number.
        throw new FormatException(BigInteger.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _)
            ? $"{text} is out of range. The field can contain {T.MinValue} to {T.MaxValue}."
            : $"'{text}' isn't a whole number{otherForms}");
    }

    /// <summary>Parses a number, date (2026-04-01) or time span (1d12h), because a field of the type long can contain any of them.</summary>
    private static object ParseLong(string text)
    {
        // A hyphen at the start belongs to a negative number, one further on to a date. ToBinary
        // also encodes that the date is in UTC, so the result differs from Ticks and must be read
        // with DateTime.FromBinary.
        if (text.Contains('-', StringComparison.Ordinal) && !text.StartsWith('-'))
            return ParseDate(text).ToBinary();
        var span = TimeSpanPattern().Match(text);
        // Every part of the pattern is optional, so it matches empty text too. A number without a
        // unit doesn't match; in a TimeSpan field, 10 therefore means 10 ticks.
        if (!span.Success || text.Length == 0)
            return ParseNumber<long>(text, ", time span or date, such as 10, 1d12h or 2026-04-01");
        int Part(string name) => span.Groups[name].Success ? ParseNumber<int>(span.Groups[name].Value) : 0;
        // For 1d12h, the parts 1, 12, 0 and 0 make 36 hours, or 1,296,000,000,000 ticks. The
        // result must be a long, because the TimeSpan parser unboxes it.
        return new TimeSpan(Part("d"), Part("h"), Part("m"), Part("s")).Ticks;
    }

    /// <summary>Parses a date in UTC, because a local one would change in other time zones.</summary>
    private static DateTime ParseDate(string text)
    {
        // AssumeUniversal alone would convert the result to local time. With both styles, 15:00
        // stays 15:00 and is marked as UTC.
        const DateTimeStyles universal = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
        return DateTime.TryParseExact(text, ["yyyy-MM-dd", "yyyy-MM-dd HH:mm"], CultureInfo.InvariantCulture, universal, out var date)
            ? date
            : throw new FormatException($"'{text}' isn't a date, such as 2026-04-01 or 2026-04-01 15:00");
    }

    /// <summary>
    /// Scales the number by the raw value of ONE, so 1.5 becomes one and a half times that value,
    /// rounded to a whole number.
    /// </summary>
    private static object ParseFixedPoint(string text) =>
        decimal.TryParse(text, NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var number)
            ? FixedPoint.CreateFromRaw((int)Math.Round(number * FixedPoint.ONE.GetRaw()))
            : throw new FormatException($"'{text}' isn't a number");

    /// <summary>Parses the targets of a skill or headquarters: "All", or a branch of units such as "Berserker".</summary>
    private static object ParseTargetFinder(string text) => new SkillTargetFinder(
        text == "All" ? new SkillTargetFinderConditionAll() : new SkillTargetFinderConditionBranch((CardBranch)ParseEnum(text, typeof(CardBranch))));

    /// <summary>Parses "Gem 10", "Card 5000101" or "EvolutionMaterial 80000101 x2".</summary>
    private static object ParseStoryMedalReward(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var type = (MedalRewardType)ParseEnum(parts[0], typeof(MedalRewardType));
        // Gems have no id, so their number is the amount. For other rewards it is the id, and the
        // amount defaults to 1.
        if (type == MedalRewardType.Gem && parts.Length == 2)
            return new StoryMedalReward { RewardType = type, Value = ParseNumber<int>(parts[1]) };
        if (type == MedalRewardType.Gem || parts.Length is < 2 or > 3 || (parts.Length == 3 && !parts[2].StartsWith('x')))
            throw new FormatException($"'{text}' isn't a reward. {ItemExample}");
        var amount = parts.Length == 3 ? ParseNumber<int>(parts[2][1..]) : 1;
        return new StoryMedalReward { RewardType = type, Id = ParseNumber<int>(parts[1]), Value = amount };
    }

    /// <summary>
    /// Parses "Gem 10", "Stamp 5", "Statue Tomrel" or "EvolutionMaterial 80000101 x2". Cards, and resources other than gems, aren't allowed.
    /// </summary>
    private static object ParseItemSet(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Zero marks a wrong number of words or a third word without x, which is rejected below.
        var amount = parts switch
        {
            [_, _] => 1,
            [_, _, ['x', .. var count]] => ParseNumber<int>(count),
            _ => 0,
        };
        // Must precede the check for a number, because the second word is a name here: "Statue
        // Tomrel" becomes the DecorationType StatueTomrel.
        if (parts is [StatuePrefix, var name])
            return ItemSet.CreateByStoreble((DecorationType)ParseEnum(StatuePrefix + name, typeof(DecorationType)), 1);
        // The amount is tested first, because only an amount of at least 1 guarantees that
        // parts[1] exists.
        if (amount < 1 || !int.TryParse(parts[1], out var number) || number < 1)
            throw new FormatException($"'{text}' isn't a prize. {ItemExample}");
        if (parts[0] == nameof(MedalRewardType.Gem))
            return ItemSet.CreateByFreeGems(number);
        var category = (ItemBox.CategoryType)ParseEnum(parts[0], typeof(ItemBox.CategoryType));
        if (category == ItemBox.CategoryType.Stamp ? !Master<Stamp>.Exists(number) : !ItemBox.ExistsItem(category, number))
            throw new FormatException($"There is no {category} {number}");
        if (category == ItemBox.CategoryType.LimitBreakingMaterial)
            throw new FormatException($"Players can't use or see items of the category {category}. Choose another prize.");
        return category == ItemBox.CategoryType.Stamp ? ItemSet.CreateByStamp([number]) : ItemSet.CreateByItemBoxItem(category, number, amount);
    }

    /// <summary>Parses a reward for a fast victory, such as "90 Gem 2" for a victory within 90 seconds.</summary>
    private static object ParseTimeReward(string text)
    {
        // Splits at the first space only, so that "90 Gem 2" gives 90 and the complete reward "Gem
        // 2".
        var parts = text.Split(' ', 2, StringSplitOptions.TrimEntries);
        return parts.Length == 2
            ? new ClearTimeReward { BorderTimeSeconds = ParseNumber<int>(parts[0]), Reward = (StoryMedalReward)ParseStoryMedalReward(parts[1]) }
            : throw new FormatException($"'{text}' isn't a reward with its time limit in seconds, such as \"90 Gem 2\"");
    }

    /// <summary>Parses the buildings that a stage requires, such as "Cannon 3 x2": two cannons whose displayed level is 3 or higher.</summary>
    private static object ParseReleaseCondition(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length != 3 || !parts[2].StartsWith('x'))
            throw new FormatException($"'{text}' isn't a condition, such as \"Cannon 3 x2\" for two cannons of level 3");
        var building = (VKBuildingType)ParseEnum(parts[0], typeof(VKBuildingType));
        // The level comes before the count: "Cannon 3 x2" passes 3 and then 2, without the x.
        return new CampaignReleaseCondition(building, ParseNumber<int>(parts[1]), ParseNumber<int>(parts[2][1..]));
    }

    [GeneratedRegex("^((?<d>[0-9]+)d)?((?<h>[0-9]+)h)?((?<m>[0-9]+)m)?((?<s>[0-9]+)s)?$")]
    private static partial Regex TimeSpanPattern();
}
