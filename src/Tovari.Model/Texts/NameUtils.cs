namespace Tovari;

/// <summary>
/// Returns the names that players see. For an unknown value, usually returns its identifier and logs a warning, so that a missing name doesn't
/// break a screen.
/// </summary>
public static partial class NameUtils
{
    /// <summary>The number of ranks with the same title, such as 騎士Ⅲ, 騎士Ⅱ and 騎士Ⅰ. Only the highest title has a single rank.</summary>
    internal const int StepsPerTitle = 3;

    // Used for ranks and for league and tournament classes.
    private static readonly string[] Titles = ["戦士", "騎士", "百騎長", "千騎長", "万騎長", "大将軍"];
    private static readonly string[] StepNumerals = ["Ⅲ", "Ⅱ", "Ⅰ"];

    public static string GetDisplayName(ResourceType type)
        => ResourceKind.Find(type) is { } kind ? GetTextOrName(kind.Name) : LogAndGetIdentifier("ResourceType.GetDisplayName", type);

    public static string GetResourceStorageDisplayName(ResourceType type)
        => ResourceKind.Find(type)?.Storage is { } storage ? GetDisplayName(storage) : "Storage of " + LogAndGetIdentifier("GetResourceStorageDisplayName", type);

    public static string GetName(CardBranch branch) => CardBranchExtension.GetName(branch) ?? LogAndGetIdentifier("CardBranch.GetName", branch);

    public static string ToDisplayName(RankType rank) => rank == RankType.None ? "" : GetTitle(rank) ?? LogAndGetIdentifier("RankType.ToDisplayName", rank);

    public static string ToDisplayName(LeagueClass value) => GetTitle(ToRank(value)) ?? LogAndGetIdentifier("LeagueClass.ToDisplayName", value);

    public static string ToDisplayName(TournamentClass value) => GetTitle(ToRank(value)) ?? LogAndGetIdentifier("TournamentClass.ToDisplayName", value);

    /// <summary>Returns the numeral after the rank's title, such as Ⅱ in 騎士Ⅱ. Empty for the highest rank, which has none.</summary>
    public static string ToDisplayNumber(RankType rank) => GetStepNumeral(rank, "RankType", rank);

    public static string ToDisplayNumber(LeagueClass value) => GetStepNumeral(ToRank(value), "LeagueClass", value);

    public static string ToDisplayNumber(TournamentClass value) => GetStepNumeral(ToRank(value), "TournamentClass", value);

    public static string ToDisplayNamewithNumber(RankType rank) => ToDisplayName(rank) + ToDisplayNumber(rank);

    public static string ToDisplayNamewithNumber(LeagueClass value) => ToDisplayName(value) + ToDisplayNumber(value);

    public static string ToDisplayNamewithNumber(TournamentClass value) => ToDisplayName(value) + ToDisplayNumber(value);

    /// <summary>Returns the name of the picture that is shown behind the title of the class.</summary>
    public static string ToDisplayClassBanner(LeagueClass value)
        => GetTitleNumber(ToRank(value)) is { } tier ? "league_banner_" + tier : LogAndGetIdentifier("LeagueClass.ToDisplayClassBanner", value);

    public static string GetDisplayName(GeneralAbilityUsage usage) => usage switch
    {
        GeneralAbilityUsage.Active => "アクティブ",
        GeneralAbilityUsage.Passive => "パッシブ",
        GeneralAbilityUsage.Reinforce => "援軍",
        _ => usage.ToString(),
    };

    /// <summary>Returns the rank with the same title and step.</summary>
    internal static RankType ToRank(LeagueClass value) => value switch
    {
        LeagueClass.Bronze3 => RankType.Baron3,
        LeagueClass.Bronze2 => RankType.Baron2,
        < LeagueClass.Bronze1 => RankType.None,
        // From Bronze1 on, both enums have the same values.
        _ => (RankType)value,
    };

    internal static RankType ToRank(TournamentClass value) => ToRank((LeagueClass)value);

    /// <summary>Returns the number of the title, from 1; null for values that aren't a rank.</summary>
    internal static int? GetTitleNumber(RankType rank)
        => rank is >= RankType.Baron3 and <= RankType.Emperor ? (rank - RankType.Baron3) / StepsPerTitle + 1 : null;

    /// <summary>Returns the step within the title, of which 1 is the highest; null for the highest rank and for values that aren't a rank.</summary>
    internal static int? GetStepNumber(RankType rank)
        => rank is >= RankType.Baron3 and < RankType.Emperor ? StepsPerTitle - (rank - RankType.Baron3) % StepsPerTitle : null;

    private static string? GetTitle(RankType rank) => GetTitleNumber(rank) is { } tier ? Titles[tier - 1] : null;

    /// <param name="type">The type of <paramref name="value"/>. Both are only used for the warning about an unknown value.</param>
    private static string GetStepNumeral<T>(RankType rank, string type, T value) where T : struct, Enum
    {
        if (GetTitleNumber(rank) == null)
            LogAndGetIdentifier(type + ".ToDisplayNumber", value);
        return GetStepNumber(rank) is { } step ? StepNumerals[StepsPerTitle - step] : "";
    }

    /// <summary>Returns the name that players see. The argument is either this name in Japanese or its key in <see cref="UIStrings"/>.</summary>
    private static string GetTextOrName(string name) => char.IsAscii(name[0]) ? UIStrings.Get(name) : name;

    private static string LogAndGetIdentifier<T>(string methodName, T value) where T : struct, Enum
    {
        LogService.LogWarning($"Unknown {methodName}: {value}");
        return value.ToString();
    }
}
