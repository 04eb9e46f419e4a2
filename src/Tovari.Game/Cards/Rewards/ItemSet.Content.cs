/*
 * Pairs what an entry gives with how much of it is given.
 */
namespace Tovari;

public partial class ItemSet
{
    [WireType]
    public partial class Content(ContentData data, Amount amount)
    {
        public ContentData Data { get; private set; } = data;

        public Amount Amount { get; private set; } = amount;
    }
}
