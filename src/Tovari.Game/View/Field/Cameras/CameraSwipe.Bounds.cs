using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Limits the camera to the visible land, and moves it to given positions.</summary>
public partial class CameraSwipe
{
    // Despite their names, the first point is the lower left corner and the second one the upper right corner of the area that the camera can show.
    // The area is large enough that in a battle the player can move the lower edge of a town above the cards, and small enough that the field stays
    // in sight in the largest view.
    private static readonly Vector3 TOP_LEFT_FIELD_WORLD_POINT = new(-213.9f, -99.2f, 80.3f);
    private static readonly Vector3 BOTTOM_RIGHT_FIELD_WORLD_POINT = new(222.6f, 112.3f, -71.5f);

    /// <summary>A point on the plane to which <see cref="AlignBoundWithEdge"/> moves the camera, so that it stays far from the land.</summary>
    private static readonly Vector3 SAMPLE_CAM_VECTOR = new(-280.6f, 256.7f, -281.2f);

    private bool targetModeCancelable = true;
    private Vector3 pointToCenter;
    private Vector3 targetPos;
    private float targetRate;
    private Action targetCallback = static () => { };

    /// <summary>Whether the camera is still moving to the position that was passed to <see cref="SwipeTo"/>.</summary>
    public bool TargetMode { get; private set; }

    /// <summary>
    /// Moves the camera until the position is in the centre of the screen, or as close to the centre as the edges of the land allow.
    /// </summary>
    /// <param name="rate">Share of the distance that remains after each 1/50 s, 0 to 1. Near the target, less remains.</param>
    public void SwipeTo(VectorFixedPoint2 pos, Action? callback, float rate)
    {
        if (GameEnvironment.GetMainCamera() is not { } camera)
            return;
        TargetMode = true;
        targetModeCancelable = false;
        targetRate = rate;
        targetCallback += callback;
        pointToCenter = TouchSystem.FieldComponent.Exists()
            ? TouchSystem.FieldComponent.GetWorldPositionFromFixedPointPosition(pos)
            : Vector3.Zero;
        UpdateTargetPosition(camera);
    }

    /// <summary>Continues the movement that <see cref="SwipeTo"/> has started.</summary>
    public void ContinueMovement()
    {
        if (!TargetMode || GameEnvironment.GetMainCamera() is not { } camera)
            return;
        // A zoom and a change of the window's size change the target: the smaller the view, the closer its centre can be to the edges of the land.
        UpdateTargetPosition(camera);
        var squaredDistance = (targetPos - CameraTransform.Position).LengthSquared();
        if (squaredDistance < 0.15f)
        {
            if (cameraPinch is not { TargetMode: true })
                EndTargetMode();
            return;
        }
        // Near the target, the player can end the movement by dragging the field.
        if (squaredDistance < 5)
            targetModeCancelable = true;
        var remainingShare = 1 - (1 - targetRate) * (1 / MathF.Max(1, squaredDistance - 0.15f) + 1);
        CameraTransform.Position = targetPos + (CameraTransform.Position - targetPos) * CameraPinch.GetRemainingShare(remainingShare);
    }

    /// <summary>Moves the camera to the centre of the field immediately.</summary>
    public void SetDefaultPosition()
    {
        if (TouchSystem.FieldComponent.Exists() && TouchSystem.FieldComponent.Field is { } field)
            CenterOn(TouchSystem.FieldComponent.GetWorldPositionFromFixedPointPosition(new VectorFixedPoint2(field.Map.Width / 2, field.Map.Height / 2)));
    }

    /// <summary>Moves the camera immediately, so that the point is in the centre of the screen.</summary>
    public void CenterOn(Vector3 point)
    {
        if (GameEnvironment.GetFieldCamera() is not { } camera)
            return;
        camera.Transform.Position = GetPositionCenteredOn(camera, point);
        // Otherwise a movement that has begun would continue and move the camera away from the point.
        if (TargetMode)
            EndTargetMode();
    }

    /// <summary>Returns the camera position at which the point is in the centre of the screen.</summary>
    private static Vector3 GetPositionCenteredOn(Camera camera, Vector3 point) => camera.ScreenToWorld(camera.WorldToScreen(point) with { Z = 0 });

    private void UpdateTargetPosition(Camera camera)
    {
        targetPos = GetPositionCenteredOn(camera, pointToCenter);
        var offset = targetPos - CameraTransform.Position;
        // TryAdjustCoordinates compares the bounds with the current view, so the bounds are moved instead of the camera.
        TryAdjustCoordinates(
            TOP_LEFT_FIELD_WORLD_POINT - offset, BOTTOM_RIGHT_FIELD_WORLD_POINT - offset, targetPos, true, out targetPos);
    }

    private void EndTargetMode()
    {
        TargetMode = false;
        targetModeCancelable = true;
        // Cleared first, because the callback may start another movement.
        var callback = targetCallback;
        targetCallback = static () => { };
        callback();
        Stop();
    }

    /// <summary>Adjusts a camera position so that the picture stays between the two bounds. Returns whether the position was changed.</summary>
    /// <param name="isPlan">Whether the position is only the target of a movement, so that the current speed must not change.</param>
    private bool TryAdjustCoordinates(Vector3 first, Vector3 second, Vector3 next, bool isPlan, out Vector3 adjusted)
    {
        adjusted = next;
        if (!isPlan && !TouchSystem.SwipeEnabled || !TouchSystem.FieldComponent.Exists())
            return false;
        var camera = GameEnvironment.GetMainCamera()!;
        var (low, high) = (camera.WorldToScreen(first), camera.WorldToScreen(second));
        var shift = new Vector2(GetShift(low.X, high.X, Screen.Width), GetShift(low.Y, high.Y, Screen.Height));
        if (shift == Vector2.Zero)
            return false;
        adjusted = AlignBoundWithEdge(first, GetPointOnCameraPlane(camera, new Vector2(low.X, low.Y) + shift), next);
        if (!isPlan && shift.X != 0)
            oldTrans.X = oldTrans.Z = 0;
        if (!isPlan && shift.Y != 0)
            oldTrans.Y = 0;
        return adjusted != next;
    }

    /// <summary>
    /// Returns how far the land must move on the screen, so that it fills the screen in this dimension. If it is too small for that, it is centred.
    /// </summary>
    /// <param name="low">The pixel where the land begins.</param>
    /// <param name="high">The pixel where the land ends.</param>
    private static float GetShift(float low, float high, float screenSize)
        => high - low < screenSize ? (screenSize - low - high) / 2 : MathF.Min(MathF.Max(screenSize - high, 0), -low);

    /// <summary>Returns the camera position, moved so that the bound is visible where <paramref name="edge"/> is now.</summary>
    /// <param name="edge">A point on the camera plane.</param>
    private Vector3 AlignBoundWithEdge(Vector3 bound, Vector3 edge, Vector3 position)
    {
        var target = position - (edge - bound);
        var back = -CameraTransform.Forward;
        var plane = new Plane(back, -Vector3.Dot(back, SAMPLE_CAM_VECTOR));
        return new Ray(target, back).TryHit(plane, out var point) ? point : target;
    }
}
