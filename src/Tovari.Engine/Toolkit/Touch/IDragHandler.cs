using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Receives drags. A drag is offered to the components of the touched object, then to those of its parents, until one accepts it. So a list can also
/// be dragged by its buttons.
/// </summary>
public interface IDragHandler
{
    /// <summary>Whether the component accepts a drag that begins now. Otherwise the drag is offered to the next component.</summary>
    bool AcceptsDrags { get; }

    /// <summary>Called when a finger was put down and the component has accepted the drag. The touch may still become a click.</summary>
    void OnGrab();

    /// <summary>Called whenever the finger moves, once it has moved too far for a click. Receives the movement since the last frame.</summary>
    void OnDrag(Vector2 pixels);

    /// <summary>Called when the touch ends, even if it was only a click.</summary>
    void OnRelease();
}
