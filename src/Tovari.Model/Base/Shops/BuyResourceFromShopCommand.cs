/*
 * Charges gems for a shop item and then adds its resource to the player's storage, changing
 * neither if the gems don't suffice.
 */
namespace Tovari;

/// <summary>Buys an item of the resource shop. Amount and price depend on the player's storages.</summary>
[WireType]
public class BuyResourceFromShopCommand : PlayerCommand
{
    private const string RESOURCE_CHANGE_COMMENT = "::資源ショップからの購入(BuyResourceFromShopCommand)";

    public int ShopItemId { get; set; }

    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        // Throws for an unknown id, before anything is changed.
        var item = ResourceShopItemManager.GetBy(ShopItemId);
        // The price follows from the amount that still fits: with 80 of 100 stored, the 50 percent
        // item adds and charges for 20, not 50.
        var (price, amount, gems) = (item.GetPrice(player), item.GetAddAmount(player), player.Resources.Gems!);
        if (!gems.CanAfford(price))
        {
            LogService.LogError("Can not afford gems: " + price);
            throw new VokCommonException(NameUtils.GetDisplayName(ResourceType.Gems) + "が足りません！");
        }
        var spent = gems.Subtract(price, ResourceChangeReason.SHOP_RESOURCE_COST, RESOURCE_CHANGE_COMMENT, NameUtils.GetDisplayName(item.Type));
        player.Resources.GetResourceByType(item.Type)!.Add(amount, ResourceChangeReason.SHOP_RESOURCE_RESULT, RESOURCE_CHANGE_COMMENT);
        PlayStatistics.Instance.ReportUsedGems(spent, StatisticsNames.GetAppsFlyerName(item.Type));
    }
}
