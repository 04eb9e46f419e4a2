/*
 * Starts a timed boost for a player and takes one ticket from his item box. Execute first checks
 * the item's release, number and kind, then lets the ticket's BoostType choose the boost, and uses
 * up the ticket last.
 */
using Velmora;

namespace Tovari;

/// <summary>Uses a <see cref="BoostBattleTicket"/>. Throws for all other items.</summary>
[WireType]
public class UseItemCommand(ItemBox.CategoryType type, int typeId) : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public ItemBox.CategoryType Type { get; set; } = type;

    public int TypeId { get; set; } = typeId;

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        // An item that the player never had comes back as an empty stack and fails the Any check
        // below. An id without a master record throws a KeyNotFoundException here.
        var item = player.ItemBox.SafeGetItem(Type, TypeId);
        if (!item.IsReleased)
            throw new VokCommonException("未リリースのアイテムです。");
        if (!item.Any)
            throw new VokCommonException(item.CategoryName + "が足りません。");
        // Events have separate commands for their recovery items.
        if (item is ResourceRecoveryItem { Type.ResourceType: var resource })
            throw new InvalidOperationException(resource == ResourceType.ScoreEventResource ? "このCommandで処理できない資源回復アイテムです" : "使用方法が未定義の資源回復アイテムです。");
        if (item is not BoostBattleTicket ticket)
            throw new InvalidOperationException("使用方法が未定義のアイテムです。");
        // In each case the boost comes before the subtraction, so an exception from it leaves the
        // number of tickets unchanged. The Any check guarantees that one can be taken.
        switch (ticket.Type.BoostType)
        {
            case BoostBattleType.Exp:
                player.BoostBattleExp(ticket.BoostTime, ticket.BoostRate);
                player.ItemBox.SubtructItem(Type, TypeId, 1, ResourceChangeReason.BOOST_EXPERIENCE, "経験値ブースト");
                break;
            case BoostBattleType.EvolutionMaterial:
                player.BoostBattleEvolutionMaterial(ticket.BoostTime, ticket.BoostRate);
                player.ItemBox.SubtructItem(Type, TypeId, 1, ResourceChangeReason.BOOST_TREASURE, "財宝ブースト");
                break;
            default:
                throw new InvalidOperationException("使用方法が未定義のブーストアイテムです。");
        }
    }
}
