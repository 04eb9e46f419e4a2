using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Interprets touches on the field and the controls of a battle. A dragged object, which is a platoon or the headquarters, is shown above the finger,
/// so that it stays visible. The farther the field is zoomed out, the more cells lie between the object and the finger. With a mouse, the object is
/// shown at the pointer.
/// </summary>
internal static class DeploymentTouch
{
    // Distance between finger and dragged object, in cells along each axis. Zooming out increases it by up to MaxExtraOffsetByZoom.
    private const int MinOffset = 2;
    private const int MaxExtraOffsetByZoom = 6;

    /// <summary>Returns whether the camera isn't being moved or zoomed, and no observer of <see cref="TouchSystem"/> has claimed the touch.</summary>
    public static bool IsFree(TouchWrapper touch)
        => !GameEnvironment.IsPinchingOrSwiping() && TouchSystem.GetSafeTouchFromId(touch.fingerId).phase != TouchPhase.Canceled;

    /// <summary>Returns whether a touch that ends is a tap, and not the end of a camera movement or a cancelled touch.</summary>
    public static bool IsTap(TouchWrapper touch)
        => !GestureRecognizer.IsZooming && !GameEnvironment.IsPinchingOrSwiping() && InterfaceTouch.Get(touch.fingerId) is { MayBeTap: true, IsCanceled: false };

    /// <summary>
    /// Returns whether a touch on a placed object is part of a zoom: a second finger came down before the first one dragged the object.
    /// </summary>
    public static bool BelongsToZoom(int touchId) => GestureRecognizer.IsZooming && !InterfaceTouch.Get(touchId).WasDragBefore(InterfaceTouch.Get(1));

    /// <summary>Returns the position on the field at which the dragged object is shown: above a finger, but exactly at a mouse pointer.</summary>
    public static VectorFixedPoint2 GetOffsetPosition(int touchId)
    {
        if (!Input.Touches.Any(touch => touch.Id == touchId))
            return TouchSystem.GetTouchPos(touchId);
        var cells = MinOffset;
        if (GameEnvironment.GetCameraPinch() is { } pinch)
            cells += (int)(Math.Clamp((pinch.OrthographicSize - pinch.SoftMinZoom) / (pinch.SoftMaxZoom - pinch.SoftMinZoom), 0, 1) * MaxExtraOffsetByZoom);
        return TouchSystem.GetTouchPos(touchId) + new VectorFixedPoint2(cells, cells);
    }

    /// <summary>Returns whether a position on the screen is above the upper edge of a widget.</summary>
    public static bool IsAbove(Widget? widget, Vector2 pixel)
        => widget.Exists() && GameEnvironment.GetNGUICamera() is { } camera && pixel.Y > camera.WorldToScreen(widget.Transform.LocalToWorldPoint(new Vector3(widget.Max, 0))).Y;

    /// <summary>Returns whether a position on the screen is on a widget.</summary>
    /// <param name="margin">Extends the widget upwards and downwards, in its own units.</param>
    public static bool IsOver(Widget? widget, Vector2 pixel, float margin = 0)
    {
        if (!widget.Exists() || GameEnvironment.GetNGUICamera() is not { } camera)
            return false;
        var low = camera.WorldToScreen(widget.Transform.LocalToWorldPoint(new Vector3(widget.Min.X, widget.Min.Y - margin, 0)));
        var high = camera.WorldToScreen(widget.Transform.LocalToWorldPoint(new Vector3(widget.Max.X, widget.Max.Y + margin, 0)));
        return pixel.X >= low.X && pixel.X <= high.X && pixel.Y >= low.Y && pixel.Y <= high.Y;
    }
}
