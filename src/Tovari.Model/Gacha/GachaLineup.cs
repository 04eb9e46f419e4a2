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

/// <summary>One gacha. There may be several ways to draw from it.</summary>
[WireType]
public class GachaBaseSetting
{
    public int Id { get; set; }

    public string Name { get; set; } = "";

    public string TabName { get; set; } = "";

    public int Priority { get; set; }

    /// <summary>The number of its pictures for the home screen.</summary>
    public int Banners { get; set; }

    public DateTime StartTimestamp { get; set; }

    public DateTime EndTimestamp { get; set; }

    public int OldestTier { get; set; }

    public int LatestTier { get; set; }

    public Dictionary<int, GachaPriceSetting> PriceSettings { get; set; } = [];

    public string Caution { get; set; } = "";

    /// <summary>By the id of the way to draw.</summary>
    public Dictionary<int, List<GachaRateData>> DisplayRateMaps { get; set; } = [];

    /// <summary>No way to draw costs gems.</summary>
    public bool IsFree => PriceSettings.Values.All(static step => step.IsFree);

    public bool IsEnableTimestamp(DateTime time) => StartTimestamp <= time && time < EndTimestamp;

    public bool IsEnd(DateTime time) => EndTimestamp <= time;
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
    private CardRarity? lowestRarity;

    public int Id { get; set; }

    public decimal UpRate { get; set; }

    public bool IsCommitmentOne { get; set; }

    public List<CardRarity> Rarities { get; set; } = [];

    public List<int> CharaIds { get; set; } = [];

    public List<CardBranch> Branches { get; set; } = [];

    public List<CardInfluence> Influences { get; set; } = [];

    public List<int> Tiers { get; set; } = [];

    /// <summary>The least rare card that a sure draw gives.</summary>
    public CardRarity LowestRarity => lowestRarity ??= Rarities.Min();
}
