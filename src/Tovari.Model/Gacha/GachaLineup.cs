namespace Tovari;

/// <summary>Everything that can be drawn, now or at another time.</summary>
[WireType]
public class GachaLineup
{
    /// <summary>Screens look for a gacha among the first ones only.</summary>
    public const int MAX_SIMULTANEOUS_GACHA_COUNT = 99;

    public Dictionary<int, GachaBaseSetting> BaseSettings { get; set; } = [];

    public DateTime NextUpateTime { get; set; }

    /// <summary>Those that the player may see now, the most important first.</summary>
    public List<GachaBaseSetting> GetBaseSettingsByPriority() =>
    [
        .. BaseSettings.Values.Where(static gacha => new GachaPlayableMultiChecker(gacha).CanLineup)
            .OrderByDescending(static gacha => gacha.Priority).ThenByDescending(static gacha => gacha.Id),
    ];
}

/// <summary>How likely a card is, in percent.</summary>
[WireType]
public class GachaRateData
{
    public int CardTypeId { get; set; }

    public decimal Rate { get; set; }
}

/// <summary>Cards that come more often for a time.</summary>
[WireType]
public class GachaRateUpSetting
{
    public int Id { get; set; }

    public decimal UpRate { get; set; }

    public bool IsCommitmentOne { get; set; }

    public List<CardRarity> Rarities { get; set; } = [];

    public List<int> CharaIds { get; set; } = [];

    public List<CardBranch> Branches { get; set; } = [];

    public List<CardInfluence> Influences { get; set; } = [];

    public List<int> Tiers { get; set; } = [];

    private CardRarity? lowestRarity;

    /// <summary>The least rare card that a sure draw gives.</summary>
    public CardRarity LowestRarity => lowestRarity ??= Rarities.Min();
}
