/*
 * Keeps a player's items as one stack per category and master id, and saves and loads them.
 * CreateNewItem asks ExistsItem for a master record before it builds a stack, whereas Deserialize
 * rebuilds stacks from saved data without that check. AddItem and SubtructItem find the stack and
 * leave the arithmetic and the range checks to Item. The constructor and Deserialize both end with
 * AddMissingCategories, because the other methods index itemDic by category without checking that
 * the category is there.
 */
using Tovari;

namespace Velmora;

/// <summary>All items of a player by category and master id. Stacks that were used up remain, with 0 items.</summary>
public class ItemBox : IFlatSerializable<ItemBoxData>, IBaseFlatSerializable
{
    private readonly Dictionary<CategoryType, Dictionary<int, Item>> itemDic = [];

    public ItemBox() => AddMissingCategories();

    /// <summary>Kinds of items. The stamp category stays empty, because <see cref="StampDatabase"/> holds the stamps.</summary>
    public enum CategoryType : byte
    {
        /// <summary>
        /// The order is part of the saved format. Serialize writes the numeric value, and
        /// Item.Serialize adds 1 to it to get the ItemDataSpec, so EvolutionMaterial (0) becomes 1
        /// there. Inserting or reordering values would make existing saves load under other
        /// categories.
        /// </summary>
        EvolutionMaterial,
        LimitBreakingMaterial,
        ConstructionTimeTicket,
        BoostBattleTicket,
        ActivateStoryMaterial,
        ResourceRecoveryItem,
        EventItem,
        StrategyPlanningItem,
        CardAbilityMaterial,
        Stamp,
    }

    /// <summary>
    /// Only the outer level is read-only. The inner dictionaries and their stacks are the box's
    /// own, so later changes show through.
    /// </summary>
    public IReadOnlyDictionary<CategoryType, Dictionary<int, Item>> ItemDic => itemDic;

    /// <exception cref="KeyNotFoundException">The masters have no such item.</exception>
    public static Item CreateNewItem(CategoryType type, int typeId, int number = 0)
    {
        // For Stamp and undefined values ExistsItem throws an ArgumentException, so they don't
        // reach the switch below. Its last arm therefore only gets CardAbilityMaterial. A new
        // category needs an arm in both methods, or it would be built as that class.
        if (!ExistsItem(type, typeId))
            throw new KeyNotFoundException($"Item {type} {typeId} has no master record. Add it to the master table of its category.");
        return type switch
        {
            CategoryType.EvolutionMaterial => new EvolutionMaterial(typeId, number),
            CategoryType.LimitBreakingMaterial => new LimitBreakingMaterial(typeId, number),
            CategoryType.ConstructionTimeTicket => new ConstructionTimeTicket(typeId, number),
            CategoryType.BoostBattleTicket => new BoostBattleTicket(typeId, number),
            CategoryType.ActivateStoryMaterial => new ActivateStoryMaterial(typeId, number),
            CategoryType.ResourceRecoveryItem => new ResourceRecoveryItem(typeId, number),
            CategoryType.EventItem => new EventItem(typeId, number),
            CategoryType.StrategyPlanningItem => new StrategyPlanningItem(typeId, number),
            _ => new CardAbilityMaterial(typeId, number),
        };
    }

    public static bool ExistsItem(CategoryType type, int typeId) => type switch
    {
        CategoryType.EvolutionMaterial => Master<EvolutionMaterialType>.Exists(typeId),
        CategoryType.LimitBreakingMaterial => Master<LimitBreakingMaterialType>.Exists(typeId),
        CategoryType.ConstructionTimeTicket => Master<ConstructionTimeTicketType>.Exists(typeId),
        CategoryType.BoostBattleTicket => Master<BoostBattleTicketType>.Exists(typeId),
        CategoryType.ActivateStoryMaterial => Master<ActivateStoryMaterialType>.Exists(typeId),
        CategoryType.ResourceRecoveryItem => Master<ResourceRecoveryItemType>.Exists(typeId),
        CategoryType.EventItem => Master<EventItemType>.Exists(typeId),
        CategoryType.StrategyPlanningItem => Master<StrategyPlanningItemType>.Exists(typeId),
        CategoryType.CardAbilityMaterial => Master<CardAbilityMaterialType>.Exists(typeId),
        _ => throw new ArgumentException("Unexpected CategoryType :" + type),
    };

    /// <summary>Adds as many items as the given stack holds, and returns how many didn't fit.</summary>
    public int AddItem(Item item, ResourceChangeReason reason, string comm = "", long presentId = -1) =>
        AddItem(item.CategoryType, item.TypeId, item.Number, reason, comm, presentId);

    /// <param name="presentId">Not used, like <paramref name="reason"/> and <paramref name="comm"/>.</param>
    public int AddItem(CategoryType type, int typeId, int num, ResourceChangeReason reason, string comm = "", long presentId = -1)
    {
        // For an id without an entry this is a fresh stack outside the box, so it has to be stored
        // after adding. Storing comes last so that an unknown id or a num below 1, which both
        // throw, leaves no entry behind.
        var item = SafeGetItem(type, typeId);
        // A stack of 2,147,483,640 that gets 10 more stops at 2,147,483,647, and the overflow is
        // 3.
        var overflow = item.Add(num);
        itemDic[type][typeId] = item;
        return overflow;
    }

    /// <summary>Removes as many items as the given stack holds, and returns how many are left.</summary>
    public int SubtructItem(Item item, ResourceChangeReason reason, string comm = "", long presentId = -1) =>
        SubtructItem(item.CategoryType, item.TypeId, item.Number, reason, comm, presentId);

    /// <param name="presentId">Not used, like <paramref name="reason"/> and <paramref name="comm"/>.</param>
    public int SubtructItem(CategoryType type, int typeId, int num, ResourceChangeReason reason, string comm = "", long presentId = -1) =>
        itemDic[type].TryGetValue(typeId, out var item)
            ? item.Subtruct(num)
            : throw new InvalidOperationException($"存在しないアイテムから引こうとした:{type}, {typeId}");

    /// <summary>
    /// Gives 0 both for a used-up stack and for an id without an entry, even one that the masters
    /// don't know, since no item is created here.
    /// </summary>
    public int GetItemCount(CategoryType type, int typeId) => itemDic[type].GetValueOrDefault(typeId)?.Number ?? 0;

    /// <summary>Returns the player's stack, or a new empty one that isn't added to the box.</summary>
    public Item SafeGetItem(CategoryType type, int typeId) => itemDic[type].GetValueOrDefault(typeId) ?? CreateNewItem(type, typeId);

    /// <summary>
    /// The list is a copy, so it stays the same when stacks are added to the box, but its elements
    /// are the box's own stacks. Those with 0 items are included.
    /// </summary>
    public List<Item> GetItemList(CategoryType type) => [.. itemDic[type].Values];

    public Offset<ItemBoxData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // FlatBuffers can't build a table while a vector is under construction, so ToArray
        // completes the inner tables first.
        var values = itemDic.Values.Select(items => SerializeItemBoxValueData(fbb, items)).ToArray();
        // Keys and values of an unchanged dictionary come in the same order, so entry i of both
        // vectors belongs to the same category. Deserialize relies on this.
        var box = ItemBoxData.CreateItemBoxData(
            fbb,
            ItemBoxData.CreateCategoriesVector(fbb, [.. itemDic.Keys.Select(static type => (int)type)]),
            ItemBoxData.CreateItemBoxValueVector(fbb, values));
        // Only the root object of a buffer is finished. A box inside a larger buffer needs
        // finalize to be false.
        if (finalize)
            ItemBoxData.FinishItemBoxDataBuffer(fbb, box);
        return box;
    }

    public void Deserialize(ItemBoxData data)
    {
        // Without this, categories that the data lacks would keep their old stacks.
        itemDic.Clear();
        for (var i = 0; i < data.CategoriesLength; i++)
        {
            var items = itemDic[(CategoryType)data.GetCategories(i)] = [];
            // If this is null, value?.TypeIdsLength is null too, the loop condition is false, and
            // the category stays empty.
            var value = data.GetItemBoxValue(i);
            for (var j = 0; j < value?.TypeIdsLength; j++)
                items[value.GetTypeIds(j)] = Item.CreateFromData(value.GetItems(j)
                    ?? throw RecordVerifier.CreateError("the item box", "has an empty entry"));
        }
        AddMissingCategories();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    private static Offset<ItemBoxValueData> SerializeItemBoxValueData(FlatBufferBuilder fbb, Dictionary<int, Item> items)
    {
        // As in Serialize, the tables come before the vectors, and ids and stacks share one order,
        // so that index j joins an id with its stack.
        var stacks = FlatArray.Serialize(fbb, items.Values.ToArray());
        return ItemBoxValueData.CreateItemBoxValueData(
            fbb, ItemBoxValueData.CreateTypeIdsVector(fbb, [.. items.Keys]), ItemBoxValueData.CreateItemsVector(fbb, stacks));
    }

    private void AddMissingCategories()
    {
        // TryAdd leaves existing entries alone, so stacks that were just loaded survive.
        foreach (var type in Enum.GetValues<CategoryType>())
            itemDic.TryAdd(type, []);
    }
}

public static class ItemBoxExtension
{
    /// <summary>
    /// Supplies Item.CategoryName and the product name of item rewards. Stamp has no name here and
    /// throws, like an undefined value.
    /// </summary>
    public static string ToDisplayName(this ItemBox.CategoryType type) => type switch
    {
        ItemBox.CategoryType.EvolutionMaterial => "財宝",
        ItemBox.CategoryType.LimitBreakingMaterial => "肖像",
        ItemBox.CategoryType.ConstructionTimeTicket => "緊急建築指令書",
        ItemBox.CategoryType.BoostBattleTicket => "収集指令書",
        ItemBox.CategoryType.ActivateStoryMaterial => "ストーリー開放の書",
        ItemBox.CategoryType.ResourceRecoveryItem => "回復アイテム",
        ItemBox.CategoryType.EventItem => "イベントアイテム",
        ItemBox.CategoryType.StrategyPlanningItem => "作戦立案書",
        ItemBox.CategoryType.CardAbilityMaterial => "研鑽の書",
        _ => throw new ArgumentException("Unexpected CategoryType :" + type),
    };
}
