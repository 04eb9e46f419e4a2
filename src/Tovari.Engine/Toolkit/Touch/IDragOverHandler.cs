namespace Tovari.Engine;

/// <summary>
/// Notified when the object under a finger changes while the finger presses an object of the UI, see <see cref="InterfaceTouch.Pressed"/>.
/// <see cref="OnDragOut"/> is called on the old object, then <see cref="OnDragOver"/> on the new one.
/// </summary>
public interface IDragOverHandler
{
    void OnDragOver();

    void OnDragOut();
}
