using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Receives drags. A drag goes to the nearest component of this kind on or above the touched object, so that a list can also be dragged by
/// its buttons.
/// </summary>
public interface IDragHandler
{
    /// <summary>Whether the component accepts a drag now. Otherwise the next one above receives it.</summary>
    bool AcceptsDrags { get; }

    /// <summary>Called when a finger was put down. The touch may still become a click.</summary>
    void OnGrab();

    /// <summary>Called whenever the finger moves, once it has moved too far for a click. Receives the movement since the last frame.</summary>
    void OnDrag(Vector2 pixels);

    /// <summary>Called after every <see cref="OnGrab"/>, when the touch ends.</summary>
    void OnRelease();
}
