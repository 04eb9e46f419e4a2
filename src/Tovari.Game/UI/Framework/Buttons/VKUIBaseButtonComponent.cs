using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A touch element whose touch sound can be switched off.</summary>
public class VKUIBaseButtonComponent : VKUIElementComponentNGUI
{
    public bool IsEnabledTouchSE { get; set; } = true;
}

/// <summary>A button that floats over the field. Dragging it moves the field, and a finger that leaves the button can no longer click it.</summary>
public class VKUIHoverButtonComponent : VKUIBaseButtonComponent, IDragHandler
{
    private Vector2 behind;

    /// <summary>Raised with the distance in pixels when the player drags from such a button. The field follows.</summary>
    internal static event Action<Vector2>? Dragged;

    bool IDragHandler.TakesDrags => true;

    void IDragHandler.OnGrab() => behind = Vector2.Zero;

    void IDragHandler.OnDrag(Vector2 pixels)
    {
        var touch = InterfaceTouch.Current;
        if (touch.MayBeTap)
        {
            behind = touch.Way;
            return;
        }
        // After a quick start the field catches up with the finger. After a slow one this jump would be visible.
        Dragged?.Invoke(touch.WasQuick ? behind + pixels : pixels);
        behind = Vector2.Zero;
    }

    /// <summary>The button moves with the field, so it is still under the finger after a drag or zoom, which mustn't click it.</summary>
    void IDragHandler.OnLetGo()
    {
        if (GestureRecognizer.IsZooming || !InterfaceTouch.Current.MayBeTap)
            DisarmClick();
    }

    protected override void OnDragOver()
    {
    }
}
