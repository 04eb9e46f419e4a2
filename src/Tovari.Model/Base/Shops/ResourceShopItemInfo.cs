namespace Tovari;

/// <summary>Fills a storage by so many percent of what it holds; by 100 it is filled up.</summary>
public readonly record struct ResourceShopItemInfo(ResourceType Type, int Ratio)
{
    private const int FILL_UP = 100;

    /// <summary>What <see cref="BuyResourceFromShopCommand"/> calls it.</summary>
    public int ShopItemId => (ushort)((int)Type << 8) + Ratio;

    public bool CanPurchase(Player player)
    {
        var (amount, capacity) = GetStore(player);
        return amount < capacity && (Ratio >= FILL_UP || Ratio < FILL_UP - (100 * amount - 100) / capacity);
    }

    /// <summary>A full storage still shows what could be bought for it.</summary>
    public bool CanDisplay(Player player) => CanPurchase(player) || Ratio < FILL_UP && GetStore(player) is { Capacity: > 0 } store && store.Amount >= store.Capacity;

    /// <summary>Never more than there is room for.</summary>
    public int GetAddAmount(Player player)
    {
        var (amount, capacity) = GetStore(player);
        var free = capacity - amount;
        return (int)(Ratio >= FILL_UP ? free : Math.Min(free, (capacity * Ratio + Ratio / 2) / 100));
    }

    /// <summary>In gems.</summary>
    public int GetPrice(Player player) => ConversionUtils.ResourceToGems(Type, GetAddAmount(player));

    /// <summary>The amount for an empty storage.</summary>
    public int GetNominalAmount(Player player) => (int)(GetStore(player).Capacity * Ratio / 100);

    private (long Amount, long Capacity) GetStore(Player player)
    {
        var resource = player.Resources.GetResourceByType(Type)!;
        return (resource.Amount, resource.MaxAmount);
    }
}

/// <summary>All that the resource shop sells.</summary>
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
