namespace Tovari.Engine;

/// <summary>Notified when a finger that was put on the object has moved too far for a tap.</summary>
public interface IDragStartHandler
{
    void OnDragStart();
}
