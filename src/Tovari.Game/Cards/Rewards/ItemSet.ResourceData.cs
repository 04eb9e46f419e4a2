/*
 * Entry data for a resource and its base price values. Free gems carry ANY and zero for both base
 * values, while the granted amount is kept in Content.
 */
namespace Tovari;

public partial class ItemSet
{
    [WireType]
    public partial class ResourceData(ResourcePlatformType platformType, ResourceType type, int baseCost, int baseAmount)
        : ContentData, IPurchasableResource
    {
        public ResourcePlatformType PlatformType { get; private set; } = platformType;

        public ResourceType Type { get; private set; } = type;

        public int BaseCost { get; private set; } = baseCost;

        public int BaseAmount { get; private set; } = baseAmount;
    }
}
