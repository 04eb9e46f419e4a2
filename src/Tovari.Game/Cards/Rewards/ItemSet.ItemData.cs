/*
 * Entry data that identifies an item by category and type id; the amount sits in Content.
 */
using Velmora;

namespace Tovari;

public partial class ItemSet
{
    [WireType]
    public partial class ItemData(ItemBox.CategoryType category, int typeId) : ContentData
    {
        public ItemBox.CategoryType Category { get; private set; } = category;

        public int TypeId { get; private set; } = typeId;
    }
}
