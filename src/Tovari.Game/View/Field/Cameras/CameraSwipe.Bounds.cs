using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The edges of what can be seen, and glides to a point within them.</summary>
public partial class CameraSwipe
{
    // The lower left and the upper right corner of what can be seen: so much land that the field never leaves the largest view, and
    // that a town at its lower edge still shows above the cards of a battle.
    private static readonly Vector3 TOP_LEFT_FIELD_WORLD_POINT = new(-213.9f, -99.2f, 80.3f);
    private static readonly Vector3 BOTTOM_RIGHT_FIELD_WORLD_POINT = new(222.6f, 112.3f, -71.5f);

    /// <summary>The camera stays on the plane through this point, so that it never wanders off along its view.</summary>
    private static readonly Vector3 SAMPLE_CAM_VECTOR = new(-280.6f, 256.7f, -281.2f);

    private bool targetModeCancelable = true;
    private Vector3 targetPoint;
    private Vector3 targetPos;
    private float targetRate;
    private Action targetCallback = static () => { };

    /// <summary>The camera is on its way to a point.</summary>
    public bool TargetMode { get; private set; }

    /// <summary>Glides until the position lies in the middle, or as near to it as the edges allow.</summary>
    /// <param name="rate">What is left of the way after each fiftieth of a second.</param>
    public void SwipeTo(VectorFixedPoint2 pos, Action? callback, float rate)
    {
        if (GameEnvironment.GetMainCamera() is not { } camera)
            return;
        TargetMode = true;
        targetModeCancelable = false;
        targetRate = rate;
        targetCallback += callback;
        targetPoint = TouchSystem.FieldComponent.Exists()
            ? TouchSystem.FieldComponent.GetWorldPositionFromFixedPointPosition(pos)
            : Vector3.Zero;
        PlanWay(camera);
    }

    /// <summary>Goes on to where the camera was sent.</summary>
    public void Glide()
    {
        if (!TargetMode || GameEnvironment.GetMainCamera() is not { } camera)
            return;
        // The smaller the view becomes, the nearer to the edges its middle can lie.
        var isZooming = cameraPinch is { TargetMode: true };
        if (isZooming)
            PlanWay(camera);
        var distance = (targetPos - CameraPlace.Position).LengthSquared();
        if (distance < 0.15f)
        {
            if (!isZooming)
                EndTargetMode();
            return;
        }
        if (distance < 5)
            targetModeCancelable = true;
        var left = 1 - (1 - targetRate) * (1 / MathF.Max(1, distance - 0.15f) + 1);
        CameraPlace.Position = targetPos + (CameraPlace.Position - targetPos) * CameraPinch.GetRestOfFrame(left);
    }

    /// <summary>Shows the middle of the field at once.</summary>
    public void SetDefaultPosition()
    {
        if (TouchSystem.FieldComponent.Exists() && TouchSystem.FieldComponent.Field is { } field)
            CenterOn(TouchSystem.FieldComponent.GetWorldPositionFromFixedPointPosition(new VectorFixedPoint2(field.Map.Width / 2, field.Map.Height / 2)));
    }

    /// <summary>Shows the point in the middle at once.</summary>
    public void CenterOn(Vector3 point)
    {
        if (GameEnvironment.GetFieldCamera() is not { } camera)
            return;
        camera.Transform.Position = CenterOn(camera, point);
        // A glide that a window has held up would lead away again.
        if (TargetMode)
            EndTargetMode();
    }

    /// <summary>Where the camera must stand for the point to show in the middle.</summary>
    private static Vector3 CenterOn(Camera camera, Vector3 point) => camera.ScreenToWorld(camera.WorldToScreen(point) with { Z = 0 });

    private void PlanWay(Camera camera)
    {
        targetPos = CenterOn(camera, targetPoint);
        var planned = targetPos - CameraPlace.Position;
        TryAdjustCoordinates(
            TOP_LEFT_FIELD_WORLD_POINT - planned, BOTTOM_RIGHT_FIELD_WORLD_POINT - planned, targetPos, true, out targetPos);
    }

    private void EndTargetMode()
    {
        TargetMode = false;
        targetModeCancelable = true;
        // Emptied first: the callback may send the camera on.
        var callback = targetCallback;
        targetCallback = static () => { };
        callback();
        Stop();
    }

    /// <summary>Moves a place of the camera so far that neither bound comes into the picture.</summary>
    /// <param name="isPlan">The place is a plan: neither the gesture nor its speed may change.</param>
    private bool TryAdjustCoordinates(Vector3 first, Vector3 second, Vector3 next, bool isPlan, out Vector3 adjusted)
    {
        adjusted = next;
        if (!isPlan && !TouchSystem.SwipeEnabled || !TouchSystem.FieldComponent.Exists())
            return false;
        var camera = GameEnvironment.GetMainCamera()!;
        var speed = oldTrans;
        var (low, high) = (camera.WorldToScreen(first), camera.WorldToScreen(second));
        // A very wide window shows more than the land between the edges; then its middle lies in the middle.
        var isTooWide = low.X > 0 && Screen.Width > high.X;
        if (low.Y > 0)
        {
            speed.Y = 0;
            adjusted = Shift(first, OnCameraPlane(camera, new Vector2(low.X, 0)), adjusted);
        }
        if (low.X > 0)
        {
            speed.X = speed.Z = 0;
            adjusted = Shift(first, OnCameraPlane(camera, new Vector2(isTooWide ? low.X / 2 : 0, low.Y)), adjusted);
        }
        if (Screen.Width > high.X)
        {
            speed.X = speed.Z = 0;
            adjusted = Shift(second, OnCameraPlane(camera, new Vector2(isTooWide ? (high.X + Screen.Width) / 2 : Screen.Width, high.Y)), adjusted);
        }
        if (high.Y < Screen.Height)
        {
            speed.Y = 0;
            adjusted = Shift(second, OnCameraPlane(camera, new Vector2(high.X, Screen.Height)), adjusted);
        }
        if (!isPlan)
            oldTrans = speed;
        return adjusted != next;
    }

    private Vector3 Shift(Vector3 bound, Vector3 edge, Vector3 place)
    {
        var wanted = place - (edge - bound);
        var back = -CameraPlace.Forward;
        var plane = new Plane(back, -Vector3.Dot(back, SAMPLE_CAM_VECTOR));
        return new Ray(wanted, back).TryHit(plane, out var point) ? point : wanted;
    }
}
