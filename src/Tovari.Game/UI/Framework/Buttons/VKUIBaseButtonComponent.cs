using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A touch element whose touch sound can be switched off.</summary>
public class VKUIBaseButtonComponent : VKUIElementComponentNGUI
{
    public bool IsEnabledTouchSE { get; set; } = true;
}

/// <summary>
/// A button over something of the field: once the finger has left it, it can't come back to a click. Who drags from it means
/// the field.
/// </summary>
public class VKUIHoverButtonComponent : VKUIBaseButtonComponent, IDragTaker
{
    private Vector2 behind;

    /// <summary>The field below moves with it.</summary>
    internal static event Action<Vector2>? Dragged;

    bool IDragTaker.TakesDrags => true;

    void IDragTaker.OnGrab() => behind = Vector2.Zero;

    void IDragTaker.OnDrag(Vector2 pixels)
    {
        var touch = InterfaceTouch.Current;
        if (touch.MayBeTap)
        {
            behind = touch.Way;
            return;
        }
        // A quick hand has come far by the time it is no tap any more. After a slow one the field would jump.
        Dragged?.Invoke(touch.WasQuick ? behind + pixels : pixels);
        behind = Vector2.Zero;
    }

    /// <summary>The button goes with the field, and so stays under the finger that pulls or zooms it.</summary>
    void IDragTaker.OnLetGo()
    {
        if (TouchMeaning.IsZooming || !InterfaceTouch.Current.MayBeTap)
            DisarmClick();
    }

    protected override void OnDragOver()
    {
    }
}
