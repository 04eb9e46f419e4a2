using Velmora;

namespace Tovari;

/// <summary>Shows an item that refills an event's resource, with a button to use it.</summary>
/// <param name="onUsed">Called when the player has closed the message about the refill.</param>
public class ResourceRecoveryItemInfoUIAction(ResourceRecoveryItem item, Action? onUsed = null)
    : UsableItemInfoUIAction(item, item.Any && item.CanUse(), () => UseResourceRecoveryPopupUIAction.CreateAndPerform(item, null, onUsed));
