using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Zooms with two fingers. The same point of the field stays between them, and a view beyond the limits springs back. Updated by the session.
/// </summary>
public class CameraPinch : Component
{
    /// <summary>The value of <see cref="MaxZoom"/> in the player's own town.</summary>
    public const float DefaultMaxZoom = 110;

    /// <summary>Square of the distance that the view must move before a fast movement counts as a pinch, in world units.</summary>
    private const float PinchMovement = 1;

    /// <summary>Speed above which a movement is fast, in world units per second.</summary>
    private const float PinchSpeed = 3;
    private const float PinchScaleLow = 0.98f;
    private const float PinchScaleHigh = 1.02f;

    private PINCH_STATUS pinchStatus = PINCH_STATUS.UP;
    private bool reallyPinching;
    private float minZoom = 15;
    private float maxZoom = DefaultMaxZoom;
    private float pinchLength;
    private (Vector2 First, Vector2 Second) startPixels;
    private Vector3 startPosition;
    private Vector3 diffPosition;
    private CameraSwipe? cameraSwipe;
    private float targetLevel;
    private float targetRate;
    private Action targetCallback = static () => { };

    public enum PINCH_STATUS
    {
        UP,
        PINCH,
    }

    public bool IsEnabled { get; set; } = true;

    /// <summary>Whether a pinch has begun, and at least one finger is still down.</summary>
    public bool WasPinching { get => GestureRecognizer.IsZooming; set => GestureRecognizer.IsZooming = value; }

    public bool IsPinching => pinchStatus == PINCH_STATUS.PINCH && reallyPinching;

    /// <summary>Whether the view is still changing to the size that was passed to <see cref="ZoomTo"/>.</summary>
    public bool TargetMode { get; private set; }

    /// <summary>The size of the view to which <see cref="SetDefault"/> zooms.</summary>
    public float DefaultOrthographicSize { get; private set; }

    public float OrthographicSize => GameEnvironment.GetMainCamera()!.Size;

    public float SoftMinZoom { get; set; } = 15 * 1.05f;

    public float SoftMaxZoom { get; set; } = DefaultMaxZoom * 0.95f;

    /// <summary>The smallest view during a pinch. After the pinch, a view below <see cref="SoftMinZoom"/> springs back to it.</summary>
    public float MinZoom
    {
        get => minZoom;
        set => (minZoom, SoftMinZoom) = (value, value * 1.05f);
    }

    /// <summary>The largest view during a pinch. After the pinch, a view above <see cref="SoftMaxZoom"/> springs back to it.</summary>
    public float MaxZoom
    {
        get => maxZoom;
        set => (maxZoom, SoftMaxZoom) = (value, value * 0.95f);
    }

    /// <param name="rate">Share of the distance that remains after each 1/50 s, 0 to 1. Near the target, less remains.</param>
    public void ZoomTo(float level, Action? callback, float rate)
    {
        (TargetMode, targetLevel, targetRate) = (true, level, rate);
        targetCallback += callback;
    }

    /// <summary>Sets a very large view, and zooms in to the default size.</summary>
    public void SetDefault(Action? callback, float rate)
    {
        if (GameEnvironment.GetFieldCamera() is not { } camera)
            return;
        camera.Size = SoftMaxZoom * 1.5f;
        ZoomTo(DefaultOrthographicSize, callback, rate);
    }

    /// <summary>Cancels a running zoom. Despite its name, doesn't change the size of the view.</summary>
    public void SetDefaultWithNoEffect() => (TargetMode, targetLevel) = (false, DefaultOrthographicSize);

    public void VariableUpdate()
    {
        if (!IsEnabled || GameEnvironment.GetMainCamera() is not { } camera)
            return;
        if (TouchSystem.IsFree)
            WasPinching = false;
        var count = TouchSystem.TouchCount;
        if (BackgroundMode.IsEnabled || TargetMode || cameraSwipe is { TargetMode: true } || !TouchSystem.SwipeEnabled)
        {
            EndPinch();
            // Two fingers count as a pinch even while the view can't be zoomed, so that they don't select elements on the field. Fingers on the
            // interface don't count, because the player may be holding a card there with the other hand.
            WasPinching = (WasPinching || count == 2) && !IsAnyTouchOnInterface;
            return;
        }
        // While touches are paused, cards can't claim them. So two fingers may be flicking cards, and only the mouse can start a zoom.
        var canStart = !TouchSystem.IsPaused || Input.Touches.Count == 0;
        if (canStart && count == 2 && pinchStatus == PINCH_STATUS.UP && !AreBothTouchesOnInterface)
        {
            var isLongTap = cameraSwipe is { IsLongTap: true };
            WasPinching |= !isLongTap;
            if (WasPinching)
                StartPinch(camera);
        }
        var isOver = pinchStatus == PINCH_STATUS.PINCH && (count != 2 || GameEnvironment.IsSummoning());
        if (isOver || count >= 2 && (IsEnded(0) || IsEnded(1)))
            EndPinch();
        if (pinchStatus == PINCH_STATUS.PINCH)
            Resize(camera);
    }

    /// <summary>Continues to zoom to the target size, or springs back from beyond the limits.</summary>
    public void ContinueZoom()
    {
        if (GameEnvironment.GetMainCamera() is not { } camera)
            return;
        if (TargetMode)
            ContinueZoom(camera);
        else if (pinchStatus == PINCH_STATUS.UP)
        {
            var remainingShare = GetRemainingShare(0.9f);
            if (camera.Size > SoftMaxZoom)
                camera.Size = SoftMaxZoom + (camera.Size - SoftMaxZoom) * remainingShare;
            if (camera.Size < SoftMinZoom)
                camera.Size = SoftMinZoom + (camera.Size - SoftMinZoom) * remainingShare;
        }
    }

    /// <summary>
    /// Returns the share of a distance that remains after this frame. It depends on the length of the frame, because with fixed steps of 1/50 s
    /// the field would stand still in every sixth frame at 60 Hz.
    /// </summary>
    /// <param name="rate">Share of the distance that remains after each 1/50 s, 0 to 1.</param>
    internal static float GetRemainingShare(float rate) => MathF.Pow(MathF.Max(rate, 0), Time.Delta / Time.FixedDelta);

    protected override void OnStart()
    {
        cameraSwipe = SceneObject.GetComponent<CameraSwipe>();
        DefaultOrthographicSize = OrthographicSize;
    }

    private static bool AreBothTouchesOnInterface => World.Current.Module<InterfaceTouchDispatcher>() is var touches && touches.StartedOnInterface(0) && touches.StartedOnInterface(1);

    private static bool IsAnyTouchOnInterface => World.Current.Module<InterfaceTouchDispatcher>() is var touches && (touches.StartedOnInterface(0) || touches.StartedOnInterface(1));

    private static bool IsEnded(int id) => TouchSystem.GetSafeTouchFromId(id).phase == TouchPhase.Ended;

    /// <summary>Returns the world position between two pixels. Its distance from the camera doesn't matter: the projection is orthographic.</summary>
    private static Vector3 GetCenter(Camera camera, Vector2 a, Vector2 b)
        => camera.ScreenToWorld(new Vector3((a + b) / 2, camera.Transform.Position.Z));

    private void EndPinch() => (pinchStatus, reallyPinching) = (PINCH_STATUS.UP, false);

    private void StartPinch(Camera camera)
    {
        var (a, b) = (TouchSystem.GetSafeTouchFromId(0).position, TouchSystem.GetSafeTouchFromId(1).position);
        startPixels = (a, b);
        // At least 0.1, because Resize divides by this length.
        pinchLength = MathF.Max(Vector2.Distance(a, b), 0.1f);
        startPosition = GetCenter(camera, a, b);
        diffPosition = Vector3.Zero;
        pinchStatus = PINCH_STATUS.PINCH;
        reallyPinching = false;
        WasPinching = true;
    }

    /// <summary>
    /// Called in each frame of a pinch. Zooms by the change of the distance between the fingers, and keeps the same point of the field between them.
    /// </summary>
    private void Resize(Camera camera)
    {
        var (a, b) = (TouchSystem.GetSafeTouchFromId(0), TouchSystem.GetSafeTouchFromId(1));
        if (a.phase == TouchPhase.Stationary && b.phase == TouchPhase.Stationary)
            return;
        var length = MathF.Max(Vector2.Distance(a.position, b.position), 0.1f);
        var ratio = length / pinchLength;
        camera.Size = Math.Clamp(camera.Size / ratio, minZoom, maxZoom);
        pinchLength = length;
        var move = startPosition - GetCenter(camera, a.position, b.position);
        diffPosition += move;
        var isFast = move.Length() > PinchSpeed * (cameraSwipe?.RealDeltaTime ?? Time.Delta);
        // Detects slow pinches, which change little in each frame.
        var isFar = !GestureRecognizer.IsSamePosition(startPixels.First, a.position) || !GestureRecognizer.IsSamePosition(startPixels.Second, b.position);
        if (ratio is <= PinchScaleLow or >= PinchScaleHigh || isFar || isFast && diffPosition.LengthSquared() > PinchMovement)
        {
            reallyPinching = true;
            TouchSystem.Invalidate(0);
        }
        camera.Transform.Position += move;
    }

    private void ContinueZoom(Camera camera)
    {
        var (distance, tolerance) = (MathF.Abs(targetLevel - camera.Size), targetLevel * 0.2f / SoftMinZoom);
        if (distance < tolerance)
        {
            TargetMode = false;
            // Cleared first, because the callback may start another zoom.
            var callback = targetCallback;
            targetCallback = static () => { };
            callback();
            EndPinch();
            return;
        }
        var remainingShare = 1 - (1 - targetRate) * (1 / MathF.Max(1, distance - tolerance) + 1);
        camera.Size = targetLevel + (camera.Size - targetLevel) * GetRemainingShare(remainingShare);
    }
}
