namespace Tovari.Engine;

/// <summary>Told of fingers put on the object. Every press is followed by its release, wherever the finger is by then.</summary>
public interface IPressHandler
{
    void OnPress(bool isDown);
}
