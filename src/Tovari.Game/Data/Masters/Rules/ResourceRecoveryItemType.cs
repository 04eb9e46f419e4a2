namespace Tovari;

public partial class ResourceRecoveryItemType
{
    /// <summary>The items that restore the resource of this event, in the order of display.</summary>
    public static IEnumerable<ResourceRecoveryItemType> GetList(ResourceType resourceType, int eventId) =>
        Master<ResourceRecoveryItemType>.GetList()
            .Where(item => item.ResourceType == resourceType && item.IntParam1 == eventId)
            .OrderByDescending(item => item.Priority);
}
