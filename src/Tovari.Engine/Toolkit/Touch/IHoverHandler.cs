namespace Tovari.Engine;

/// <summary>Notified when the mouse enters or leaves the object. While the left button is held, this is delayed until its release.</summary>
public interface IHoverHandler
{
    void OnHover(bool isOver);
}
