/*
 * Sells one item to a player, running all checks before the first change. The item must be
 * released, for sale, affordable and within what the player can hold. Only then are the gems taken
 * and the item added, so a failed check costs nothing.
 */
using Velmora;

namespace Tovari;

/// <summary>Buys one item for gems.</summary>
[WireType]
public class BuyItemCommand(ItemBox.CategoryType type, int typeId) : PlayerCommand
{
    private const string RESOURCE_CHANGE_COMMENT = "::道具ショップからの購入(BuyItemCommand)";

    public DateTime CommandTime { get; set; }

    public ItemBox.CategoryType Type { get; set; } = type;

    public int TypeId { get; set; } = typeId;

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        var item = player.ItemBox.SafeGetItem(Type, TypeId);
        var gems = player.Resources.Gems!;
        if (!item.IsReleased)
            throw new VokCommonException("未リリースのアイテムです。");
        if (!item.CanBuy)
            throw new InvalidOperationException("購入できないアイテムです。");
        if (!gems.CanAfford(item.Price))
            throw new VokCommonException(NameUtils.GetDisplayName(ResourceType.Gems) + "が足りません。");
        // Has to precede the payment, or gems would be spent on an item that can't be added.
        if (!item.CanAdd(1))
            throw new VokCommonException(item.CategoryName + "はこれ以上持てません。");
        gems.Subtract(item.Price, ResourceChangeReason.SHOP_ITEM_COST, RESOURCE_CHANGE_COMMENT);
        player.ItemBox.AddItem(Type, TypeId, 1, ResourceChangeReason.SHOP_ITEM_RESULT, RESOURCE_CHANGE_COMMENT);
    }
}
