using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The finger that pulls something from the bar onto the field. What it pulls stands beside the finger, the farther the
/// smaller the field looks, so that it can be seen. A mouse hides nothing, and drops where it points.
/// </summary>
internal static class DeploymentTouch
{
    private const int LeastOffset = 2;
    private const int OffsetByZoom = 6;

    /// <summary>Nobody else has taken the touch.</summary>
    public static bool IsFree(TouchWrapper touch)
        => !GameEnvironment.IsPinchingOrSwiping() && TouchSystem.GetSafeTouchFromId(touch.fingerId).phase != TouchPhase.Canceled;

    /// <summary>Whether a touch that ends means the field below it. Who moved the camera, however slowly, or gave the touch up, doesn't.</summary>
    public static bool IsTap(TouchWrapper touch)
        => !TouchMeaning.IsZooming && !GameEnvironment.IsPinchingOrSwiping() && InterfaceTouch.Of(touch.fingerId) is { MayBeTap: true, IsGivenUp: false };

    /// <summary>Whether a finger on something that stands there means to zoom: another one has joined it before it pulled.</summary>
    public static bool IsZoom(int touchId) => TouchMeaning.IsZooming && !InterfaceTouch.Of(touchId).HadPulledBefore(InterfaceTouch.Of(1));

    public static VectorFixedPoint2 GetOffsetPosition(int touchId)
    {
        if (!Input.Touches.Any(touch => touch.Id == touchId))
            return TouchSystem.GetTouchPos(touchId);
        var cells = LeastOffset;
        if (GameEnvironment.GetCameraPinch() is { } pinch)
            cells += (int)(Math.Clamp((pinch.OrthographicSize - pinch.SoftMinZoom) / (pinch.SoftMaxZoom - pinch.SoftMinZoom), 0, 1) * OffsetByZoom);
        return TouchSystem.GetTouchPos(touchId) + new VectorFixedPoint2(cells, cells);
    }

    /// <summary>Whether a point of the screen is higher than a widget, as the field is above the bar.</summary>
    public static bool IsAbove(Widget? widget, Vector2 pixel)
        => widget.Exists() && GameEnvironment.GetNGUICamera() is { } camera && pixel.Y > camera.WorldToScreen(widget.Transform.TransformPoint(new Vector3(widget.Max, 0))).Y;

    /// <summary>Whether a point of the screen lies on a widget, wherever that has moved by now.</summary>
    /// <param name="margin">How far above and below it still counts.</param>
    public static bool IsOver(Widget? widget, Vector2 pixel, float margin = 0)
    {
        if (!widget.Exists() || GameEnvironment.GetNGUICamera() is not { } camera)
            return false;
        var low = camera.WorldToScreen(widget.Transform.TransformPoint(new Vector3(widget.Min.X, widget.Min.Y - margin, 0)));
        var high = camera.WorldToScreen(widget.Transform.TransformPoint(new Vector3(widget.Max.X, widget.Max.Y + margin, 0)));
        return pixel.X >= low.X && pixel.X <= high.X && pixel.Y >= low.Y && pixel.Y <= high.Y;
    }
}
