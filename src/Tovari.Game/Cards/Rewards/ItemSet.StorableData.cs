namespace Tovari;

public partial class ItemSet
{
    /// <summary>A statue, which goes into the player's storage.</summary>
    [WireType]
    public partial class StorableData(int type) : ContentData
    {
        /// <summary>A <see cref="DecorationType"/>.</summary>
        public int Type { get; private set; } = type;
    }
}
