using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Moves the camera over the field for the tutorial and for the explanations of stages.</summary>
internal static class GuideCamera
{
    // Maximum shares of the distance to the target that remain after each 1/50 s.
    private const float SwipeDamping = 0.92f;
    private const float ZoomDamping = 0.93f;

    /// <summary>Maximum time to wait for the camera, in seconds, in case it doesn't arrive.</summary>
    private const float MaxWaitTime = 4;

    private static bool IsMoving => GameEnvironment.GetCameraSwipe() is { TargetMode: true } || GameEnvironment.GetCameraPinch() is { TargetMode: true };

    /// <param name="zoom">From 0 (near) to 1 (far).</param>
    public static void Move(VectorFixedPoint2 position, float zoom)
    {
        if (GameEnvironment.GetCameraPinch() is { } pinch)
            pinch.ZoomTo(zoom * pinch.SoftMaxZoom + (1 - zoom) * pinch.SoftMinZoom, null, ZoomDamping);
        GameEnvironment.GetCameraSwipe()?.SwipeTo(position, null, SwipeDamping);
    }

    /// <summary>Moves the camera and waits until it has arrived, but no longer than <see cref="MaxWaitTime"/>.</summary>
    public static IEnumerator MoveAndWait(VectorFixedPoint2 position, float zoom)
    {
        Move(position, zoom);
        for (var passed = 0f; IsMoving && passed < MaxWaitTime; passed += Time.Delta)
            yield return null;
    }
}
