using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows places on the field to a player who is told about them.</summary>
internal static class GuideCamera
{
    private const float SwipeRate = 0.92f;
    private const float ZoomRate = 0.93f;

    /// <summary>Seconds. Something may hold the camera up, and nobody shall wait for it for ever.</summary>
    private const float LongestWay = 4;

    private static bool IsMoving => GameEnvironment.GetCameraSwipe() is { TargetMode: true } || GameEnvironment.GetCameraPinch() is { TargetMode: true };

    /// <param name="zoom">From 0, as near as fingers get, to 1, as far.</param>
    public static void Move(VectorFixedPoint2 place, float zoom)
    {
        if (GameEnvironment.GetCameraPinch() is { } pinch)
            pinch.ZoomTo(zoom * pinch.SoftMaxZoom + (1 - zoom) * pinch.SoftMinZoom, null, ZoomRate);
        GameEnvironment.GetCameraSwipe()?.SwipeTo(place, null, SwipeRate);
    }

    /// <summary>The same, and waits until the place shows.</summary>
    public static IEnumerator Show(VectorFixedPoint2 place, float zoom)
    {
        Move(place, zoom);
        for (var passed = 0f; IsMoving && passed < LongestWay; passed += Time.Delta)
            yield return null;
    }
}
