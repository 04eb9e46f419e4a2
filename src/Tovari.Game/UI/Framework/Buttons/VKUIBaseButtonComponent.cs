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
    /// <summary>The field below moves with it.</summary>
    internal static event Action<Vector2>? Dragged;

    bool IDragTaker.TakesDrags => true;

    void IDragTaker.OnGrab()
    {
    }

    void IDragTaker.OnDrag(Vector2 pixels)
    {
        // The button goes with the field, and so stays under the finger.
        if (!InterfaceTouch.Current.MayBeTap)
            DisarmClick();
        if (!IsClickArmed)
            Dragged?.Invoke(pixels);
    }

    void IDragTaker.OnLetGo()
    {
    }

    protected override void OnDragOver()
    {
    }

    /// <summary>Two fingers that zoom the field may begin on a button over it.</summary>
    protected override void CallClickEvent()
    {
        if (!TouchMeaning.IsZooming)
            base.CallClickEvent();
    }
}
