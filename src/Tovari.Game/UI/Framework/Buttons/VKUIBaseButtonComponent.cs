using System.Numerics;
using Tovari.Engine;

namespace Tovari;

public class VKUIBaseButtonComponent : VKUIElementComponentNGUI
{
    /// <summary>Whether a <see cref="VKUIButtonComponent"/> plays its sound when clicked.</summary>
    public bool IsEnabledTouchSE { get; set; } = true;
}

/// <summary>A button that floats over the field. Dragging it moves the field, and a finger that leaves the button can no longer click it.</summary>
public class VKUIHoverButtonComponent : VKUIBaseButtonComponent, IDragHandler
{
    private Vector2 distanceBeforeDrag;

    /// <summary>Raised while the player drags a hover button, with the movement in pixels. The field then follows the finger.</summary>
    internal static event Action<Vector2>? Dragged;

    bool IDragHandler.AcceptsDrags => true;

    void IDragHandler.OnGrab() => distanceBeforeDrag = Vector2.Zero;

    void IDragHandler.OnDrag(Vector2 pixels)
    {
        var touch = InterfaceTouch.Current;
        if (touch.MayBeTap)
        {
            distanceBeforeDrag = touch.Offset;
            return;
        }
        // A quick drag also moves the field by the distance that the finger covered before the touch became a drag. In a slow drag, this jump would
        // be visible.
        Dragged?.Invoke(touch.WasQuick ? distanceBeforeDrag + pixels : pixels);
        distanceBeforeDrag = Vector2.Zero;
    }

    /// <summary>Prevents a click at the end of a drag or zoom. The button moves with the field, so it is still under the finger.</summary>
    void IDragHandler.OnRelease()
    {
        if (GestureRecognizer.IsZooming || !InterfaceTouch.Current.MayBeTap)
            CancelClick();
    }

    protected override void OnDragOver()
    {
    }
}
