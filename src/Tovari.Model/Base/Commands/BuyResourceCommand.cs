/*
 * Sells a top-up in a single pass: the request is capped to the free room, that capped amount is
 * priced, and gems are taken before the resource is added. Each failure throws before either
 * balance changes.
 */
namespace Tovari;

/// <summary>Buys the missing amount of a resource for gems, but not more than the wallet has room for.</summary>
[WireType]
public class BuyResourceCommand(ResourceType type, int lackAmount) : PlayerCommand
{
    private const string RESOURCE_CHANGE_COMMENT = "::ポップアップからの資源の購入(BuyResourceCommand)";

    public DateTime CommandTime { get; set; }

    public ResourceType Type { get; set; } = type;

    public int LackAmount { get; set; } = lackAmount;

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        var resource = player.Resources.GetResourceByType(Type)!;
        // With room for 1000, 800 in stock and a LackAmount of 500, this gives 200, and only those
        // 200 are priced and added.
        var amount = Math.Min(LackAmount, resource.MaxAmount - resource.Amount);
        // Besides a full wallet, this stops a LackAmount of zero or less, so no price is
        // calculated for it.
        if (amount < 1)
            throw new VokCommonException(NameUtils.GetDisplayName(Type) + "がいっぱいです！");
        var price = ConversionUtils.ResourceToGems(Type, amount);
        var gems = player.Resources.Gems!;
        if (!gems.CanAfford(price))
        {
            LogService.LogError("Can not afford gems: " + price);
            throw new VokCommonException(NameUtils.GetDisplayName(ResourceType.Gems) + "が足りません！");
        }
        var spent = gems.Subtract(price, ResourceChangeReason.SHOP_RESOURCE_COST, RESOURCE_CHANGE_COMMENT, NameUtils.GetDisplayName(Type));
        resource.Add(amount, ResourceChangeReason.SHOP_RESOURCE_RESULT, RESOURCE_CHANGE_COMMENT);
        PlayStatistics.Instance.ReportUsedGems(spent, StatisticsNames.GetAppsFlyerName(Type));
    }
}
