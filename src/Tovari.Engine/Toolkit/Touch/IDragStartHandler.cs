namespace Tovari.Engine;

/// <summary>Notified when a finger that was put on the object has moved farther than <see cref="InterfaceTouchDispatcher.TapDistance"/>.</summary>
public interface IDragStartHandler
{
    void OnDragStart();
}
