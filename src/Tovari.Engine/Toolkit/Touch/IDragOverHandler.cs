namespace Tovari.Engine;

/// <summary>Notified when a finger that was put down on any object of the UI moves onto this one or off it.</summary>
public interface IDragOverHandler
{
    void OnDragOver();

    void OnDragOut();
}
