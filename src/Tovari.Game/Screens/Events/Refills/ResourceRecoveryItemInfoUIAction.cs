using Velmora;

namespace Tovari;

/// <summary>Tells about an item that fills an event's resource up, with the way to use it.</summary>
public class ResourceRecoveryItemInfoUIAction(ResourceRecoveryItem item)
    : UsableItemInfoUIAction(item, item.Any && item.CanUse(), () => UseResourceRecoveryPopupUIAction.CreateAndPerform(item, null, null));
