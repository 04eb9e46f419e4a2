namespace Tovari.Engine;

/// <summary>Notified when a finger is put on the object, and when the same finger is lifted, wherever it is by then.</summary>
public interface IPressHandler
{
    void OnPress(bool isDown);
}
