namespace Tovari;

/// <summary>All shops where players exchange resources for prizes, with the number of the player's exchanges.</summary>
[WireType]
public class PrizeShopCache
{
    /// <summary>If the player opens a shop after this time (UTC), the client requests the data again.</summary>
    public DateTime ChangeDate { get; set; }

    public Dictionary<int, PrizeShop> PrizeShops { get; set; } = [];
}

[WireType]
public class PrizeShop
{
    /// <summary>Id of the shop for cards, which opens by default.</summary>
    public const int TOURNAMENT_ID = 1;
    public const int STAMP_SHOP_ID = 4;

    public int Id { get; set; }

    public Dictionary<int, PrizeShopMenu> Menus { get; set; } = [];
}

/// <summary>An offer of a <see cref="PrizeShop"/>.</summary>
[WireType]
public class PrizeShopMenu
{
    public int Id { get; set; }

    /// <summary>Offers with a lower value come first.</summary>
    public int Priority { get; set; }

    public int TradedCount { get; set; }

    /// <summary>Below 1 for no limit.</summary>
    public int LimitTradeCount { get; set; }

    public Prize Prize { get; set; } = null!;

    public PrizeCost Cost { get; set; } = null!;

    public string Explanation { get; set; } = "";

    public bool HasLimitTradeCount => LimitTradeCount > 0;

    public int RemainingTradeCount => LimitTradeCount - TradedCount;

    /// <summary>Whether the player has reached the limit.</summary>
    public bool IsLimitTradeCount => HasLimitTradeCount && RemainingTradeCount < 1;

    /// <summary>Whether the shop shows the offer. Prizes that this version of the game doesn't contain are hidden.</summary>
    public bool IsOffered => !IsLimitTradeCount && Prize.ItemSet is { Contents.Count: > 0, IsSupported: true };
}

/// <summary>A prize and the period in which it is available.</summary>
[WireType]
public class Prize
{
    public ItemSet ItemSet { get; set; } = null!;

    public DateTerm Term { get; set; }

    public bool HasStartDate => Term.StartDate != null;

    public bool HasEndDate => Term.EndDate != null;

    public DateTime StartDate => Term.StartDate!.Value;

    public DateTime EndDate => Term.EndDate!.Value;
}

[WireType]
public class PrizeList : List<Prize>;

[WireType]
public class PrizeDictionary<K> : Dictionary<K, PrizeList> where K : notnull;

public interface PrizeCost
{
    bool CanAfford(Player player);

    void Subtract(Player player, ResourceChangeReason reason);

    string DisplayName { get; }
}

[WireType]
public class PrizeResourceCost : PrizeCost
{
    public ResourceType Type { get; set; }

    public int Value { get; set; }

    public string DisplayName => NameUtils.GetDisplayName(Type);

    public bool CanAfford(Player player) => player.Resources.GetResourceByType(Type)?.CanAfford(Value) == true;

    public void Subtract(Player player, ResourceChangeReason reason)
        => player.Resources.GetResourceByType(Type)!.Subtract(Value, reason, "::景品交換");
}
