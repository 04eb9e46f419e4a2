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

    /// <summary>Whether two fingers zoom the field.</summary>
    internal static Func<bool> IsZooming { get; set; } = static () => false;

    bool IDragTaker.TakesDrags => true;

    void IDragTaker.OnGrab()
    {
    }

    void IDragTaker.OnDrag(Vector2 pixels)
    {
        // The button goes with the field, and so stays under the finger. A tap may tremble on it as much as beside it, and where it ends the
        // mouse may be on its way to the next button already.
        var touch = InterfaceTouch.Current;
        if (Vector2.Distance(touch.Start, touch.Position) > (IsAnyFingerDown ? VKUIElementUtils.LEAST_DRAG : VKUIElementUtils.LONGEST_TAP))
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
        if (!IsZooming())
            base.CallClickEvent();
    }
}
