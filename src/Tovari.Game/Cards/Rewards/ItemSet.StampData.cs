namespace Tovari;

public partial class ItemSet
{
    /// <summary>Stamps that are only given together.</summary>
    [WireType]
    public partial class StampData(int[] ids) : ContentData
    {
        public int[] Ids { get; private set; } = ids;
    }
}
