namespace Tovari.Engine;

/// <summary>
/// Notified when a finger that is down moves onto the object or off it, wherever it was put down; see <see cref="InterfaceTouch.Pressed"/>.
/// </summary>
public interface IDragOverHandler
{
    void OnDragOver();

    void OnDragOut();
}
