using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Follows the finger. A drag goes to the nearest taker at or above the touched object, so that a list moves by its
/// buttons too.
/// </summary>
public interface IDragTaker
{
    /// <summary>False leaves the finger to the next taker above.</summary>
    bool TakesDrags { get; }

    /// <summary>A finger was put on it; it may still become a click.</summary>
    void OnGrab();

    /// <summary>The way since the last frame in pixels, once it is too far for a click.</summary>
    void OnDrag(Vector2 pixels);

    /// <summary>Follows every <see cref="OnGrab"/>.</summary>
    void OnLetGo();
}
