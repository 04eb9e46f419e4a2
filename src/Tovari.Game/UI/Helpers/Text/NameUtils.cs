namespace Tovari;

/// <summary>
/// What players call the things of the game. A value without a name gives its own one and a warning, so that a screen
/// never fails for a word.
/// </summary>
public static partial class NameUtils
{
    public static string GetDisplayName(ResourceType type) => type switch
    {
        ResourceType.Gold => Text("GOLD"),
        ResourceType.Wheat => Text("WHEAT"),
        ResourceType.Gems => Text("GEM"),
        ResourceType.Builders => "大工",
        ResourceType.Trophy => Text("PVP_RANK"),
        ResourceType.Milk => Text("MILK"),
        ResourceType.GeneralResource => Text("GENERAL_RESOURCE"),
        ResourceType.GeneralAbility => "予備兵力",
        ResourceType.EvolutionLimit => "練兵所",
        ResourceType.LeaguePoint => "階級戦勝点",
        ResourceType.TournamentPrizeResource => Text("TOURNAMENT_PRIZE_RESOURCE"),
        ResourceType.ScoreEventResource or ResourceType.RaidBossEventResource => "挑戦権",
        _ => Unknown("ResourceType.GetDisplayName", type),
    };

    public static string GetName(CardBranch branch) => CardBranchExtension.GetName(branch) ?? Unknown("CardBranch.GetName", branch);

    private static string Text(string key) => UIUtils.GetUIString(key) ?? key;

    private static string Unknown<T>(string what, T value) where T : struct, Enum
    {
        LogService.LogWarning($"Unknown {what}: {value}");
        return value.ToString();
    }
}
