namespace Tovari.Engine;

/// <summary>Told when a finger was put on the object and lifted over it without having dragged anything on the way.</summary>
public interface IClickHandler
{
    void OnClick();
}
