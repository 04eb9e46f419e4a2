using Velmora;

namespace Tovari;

/// <summary>Tells about an item that fills an event's resource up, with the way to use it.</summary>
/// <param name="onUsed">Runs when the player has read what came back.</param>
public class ResourceRecoveryItemInfoUIAction(ResourceRecoveryItem item, Action? onUsed = null)
    : UsableItemInfoUIAction(item, item.Any && item.CanUse(), () => UseResourceRecoveryPopupUIAction.CreateAndPerform(item, null, onUsed));
