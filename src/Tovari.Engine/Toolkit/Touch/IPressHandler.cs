namespace Tovari.Engine;

/// <summary>Notified when a finger is put on the object, and when this touch ends, wherever the finger is by then.</summary>
public interface IPressHandler
{
    void OnPress(bool isDown);
}
