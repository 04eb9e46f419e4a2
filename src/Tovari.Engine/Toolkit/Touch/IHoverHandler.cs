namespace Tovari.Engine;

/// <summary>Told when the mouse comes over the object and when it leaves. While a button is held this waits.</summary>
public interface IHoverHandler
{
    void OnHover(bool isOver);
}
