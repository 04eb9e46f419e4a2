namespace Tovari.Engine;

/// <summary>Notified when a finger was put on the object and lifted over it without dragging anything in between.</summary>
public interface IClickHandler
{
    void OnClick();
}
