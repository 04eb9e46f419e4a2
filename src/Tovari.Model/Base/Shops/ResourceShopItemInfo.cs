namespace Tovari;

/// <summary>
/// An item of the resource shop. Adds <paramref name="Ratio"/> percent of the player's storage capacity for the resource; 100 fills the storage.
/// </summary>
public readonly record struct ResourceShopItemInfo(ResourceType Type, int Ratio)
{
    private const int FULL_RATIO = 100;

    /// <summary>Identifies the item in <see cref="BuyResourceFromShopCommand"/>.</summary>
    public int ShopItemId => (ushort)((int)Type << 8) + Ratio;

    /// <summary>Returns whether the storage has room for the whole item or, for the item of 100 percent, room for anything.</summary>
    public bool CanPurchase(Player player)
    {
        var (amount, capacity) = GetAmountAndCapacity(player);
        return amount < capacity && (Ratio >= FULL_RATIO || Ratio < FULL_RATIO - (100 * amount - 100) / capacity);
    }

    /// <summary>
    /// Returns whether the shop shows the item. While the storage is full, the shop still shows the items of less than 100 percent.
    /// </summary>
    public bool CanDisplay(Player player) => CanPurchase(player) || Ratio < FULL_RATIO && GetAmountAndCapacity(player) is { Capacity: > 0 } store && store.Amount >= store.Capacity;

    /// <summary>Returns the amount that the player gets, at most what the storage has room for.</summary>
    public int GetAddAmount(Player player)
    {
        var (amount, capacity) = GetAmountAndCapacity(player);
        var free = capacity - amount;
        return (int)(Ratio >= FULL_RATIO ? free : Math.Min(free, (capacity * Ratio + Ratio / 2) / 100));
    }

    /// <summary>Returns the price in gems.</summary>
    public int GetPrice(Player player) => ConversionUtils.ResourceToGems(Type, GetAddAmount(player));

    /// <summary>Returns the amount that the player would get with an empty storage.</summary>
    public int GetNominalAmount(Player player) => (int)(GetAmountAndCapacity(player).Capacity * Ratio / 100);

    private (long Amount, long Capacity) GetAmountAndCapacity(Player player)
    {
        var resource = player.Resources.GetResourceByType(Type)!;
        return (resource.Amount, resource.MaxAmount);
    }
}

public static class ResourceShopItemManager
{
    public static ResourceShopItemInfo[] Items =>
    [
        new(ResourceType.Gold, 10), new(ResourceType.Gold, 50), new(ResourceType.Gold, 100),
        new(ResourceType.Wheat, 10), new(ResourceType.Wheat, 50), new(ResourceType.Wheat, 100),
        new(ResourceType.Milk, 10), new(ResourceType.Milk, 50), new(ResourceType.Milk, 100),
    ];

    public static ResourceShopItemInfo GetBy(int id)
    {
        foreach (var item in Items)
        {
            if (item.ShopItemId == id)
                return item;
        }
        throw new InvalidOperationException("Unknown shop item id: " + id);
    }
}
