namespace Tovari;

/// <summary>Gachas from the server. <see cref="GetBaseSettingsByPriority"/> returns those that the player can see now.</summary>
[WireType]
public class GachaLineup
{
    /// <summary>The last page at which the gacha screen can open. If a later one is requested, the first page opens.</summary>
    public const int MAX_SIMULTANEOUS_GACHA_COUNT = 99;

    public Dictionary<int, GachaBaseSetting> BaseSettings { get; set; } = [];

    public DateTime NextUpateTime { get; set; }

    /// <summary>Returns the gachas that the player can see now, highest priority first.</summary>
    public List<GachaBaseSetting> GetBaseSettingsByPriority() =>
    [
        .. BaseSettings.Values.Where(static gacha => new GachaPlayableMultiChecker(gacha).CanLineup)
            .OrderByDescending(static gacha => gacha.Priority).ThenByDescending(static gacha => gacha.Id),
    ];
}

/// <summary>The probability of a card, in percent.</summary>
[WireType]
public class GachaRateData
{
    public int CardTypeId { get; set; }

    public decimal Rate { get; set; }

    public CardType? CardType => Master<CardType>.GetOrDefault(CardTypeId);
}

/// <summary>Determines which cards of a gacha have a higher rate, and which ones a guaranteed draw can give.</summary>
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

    /// <summary>The lowest rarity that a guaranteed draw can give. Only valid if <see cref="HasRarityCondition"/> is true.</summary>
    public CardRarity LowestRarity => lowestRarity ??= Rarities.Min();

    public bool HasRarityCondition => Rarities.Count > 0;

    /// <summary>Whether there are conditions other than the rarity.</summary>
    public bool HasNotRarityCondition => CharaIds.Count + Branches.Count + Influences.Count + Tiers.Count > 0;

    /// <summary>Returns whether the card matches all lists except <see cref="Rarities"/>. An empty list matches every card.</summary>
    public bool IsRateUp(CardType type) => IsEmptyOrContains(CharaIds, type.CharaId) && IsEmptyOrContains(Branches, type.Branch) && IsEmptyOrContains(Influences, type.Influence) && IsEmptyOrContains(Tiers, type.Tier);

    public bool IsRateUp(CardRarity rarity) => Rarities.Contains(rarity);

    /// <summary>Returns whether a guaranteed draw can give cards of this rarity.</summary>
    public bool IsCommitment(CardRarity rarity) => !HasRarityCondition || rarity >= LowestRarity;

    /// <summary>Returns whether a guaranteed draw can give this card.</summary>
    public bool IsCommitment(CardType type) => IsCommitment(type.Rarity) && IsRateUp(type);

    private static bool IsEmptyOrContains<T>(List<T> list, T value) => list.Count == 0 || list.Contains(value);
}
