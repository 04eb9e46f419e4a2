namespace Tovari;

/// <summary>The names, buildings and pictures of a resource. A property is null if the resource has no such building or picture.</summary>
/// <param name="Name">The displayed name, or the key of its text.</param>
public sealed record ResourceKind(ResourceType Type, string Name)
{
    public static readonly IReadOnlyList<ResourceKind> All =
    [
        new(ResourceType.Gold, "GOLD")
        {
            Producer = VKBuildingType.GoldMine, Storage = VKBuildingType.GoldStorage, IconLetter = "d", RefillPriceIcon = "font_icon_04", Icon = "icon_gold", RewardIcon = "resource_gold",
        },
        new(ResourceType.Wheat, "WHEAT")
        {
            Producer = VKBuildingType.WheatField, Storage = VKBuildingType.WheatStorage, IconLetter = "a", RefillPriceIcon = "font_icon_01", Icon = "icon_wheat", RewardIcon = "resource_wheat",
        },
        new(ResourceType.Milk, "MILK")
        {
            Producer = VKBuildingType.Farm, Storage = VKBuildingType.MilkTank, IconLetter = "c", RefillPriceIcon = "font_icon_03",
            Icon = "icon_milk", RewardIcon = "resource_milk", StatisticsName = "Vine",
        },
        new(ResourceType.Gems, "GEM") { IconLetter = "e", RefillPriceIcon = "font_icon_05", Icon = "icon_stone", RewardIcon = "resource_stone" },
        new(ResourceType.GeneralResource, "GENERAL_RESOURCE")
        {
            IconLetter = "f", RefillPriceIcon = "font_icon_06", Icon = "icon_general", RewardIcon = "resource_training_point",
        },
        new(ResourceType.TournamentPrizeResource, "TOURNAMENT_PRIZE_RESOURCE") { Icon = "icon_jude", RewardIcon = "resource_jude" },
        new(ResourceType.ScoreEventResource, "挑戦権") { IconLetter = "h", Icon = "general_attack_up" },
        new(ResourceType.RaidBossEventResource, "挑戦権"),
        new(ResourceType.Builders, "大工") { RefillPriceIcon = "font_icon_02" },
        new(ResourceType.Trophy, "PVP_RANK"),
        new(ResourceType.LeaguePoint, "階級戦勝点"),
        new(ResourceType.GeneralAbility, "予備兵力"),
        new(ResourceType.EvolutionLimit, "練兵所"),
    ];

    private static readonly Dictionary<ResourceType, ResourceKind> ByType = All.ToDictionary(static kind => kind.Type);

    /// <summary>The building that produces the resource.</summary>
    public VKBuildingType? Producer { get; init; }

    /// <summary>The building that stores the resource.</summary>
    public VKBuildingType? Storage { get; init; }

    /// <summary>The letter that the fonts for prices display as the resource's picture.</summary>
    public string? IconLetter { get; init; }

    /// <summary>The icon in the window where players pay to refill their attempts in an event.</summary>
    public string? RefillPriceIcon { get; init; }

    public string? Icon { get; init; }

    /// <summary>The larger icon for rewards.</summary>
    public string? RewardIcon { get; init; }

    /// <summary>The name in usage statistics. By default, the name of the type.</summary>
    public string StatisticsName { get; init; } = Type.ToString();

    public static ResourceKind? Find(ResourceType type) => ByType.GetValueOrDefault(type);
}
