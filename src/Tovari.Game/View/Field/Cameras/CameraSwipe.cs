using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Moves the camera over the field. The point under the finger stays under it, a flick lets the camera coast, and the view stays within the land.
/// Updated by the session.
/// </summary>
public partial class CameraSwipe : Component
{
    /// <summary>Time after which a finger that rests on the field counts as a long tap in a battle, in seconds.</summary>
    public const float LongTapTime = 0.25f;

    /// <summary>A coasting camera stops when the square of <see cref="oldTrans"/> falls below this value.</summary>
    private const float MinVariation = 0.0001f;

    /// <summary>Time in which the speed of the coasting camera halves, in seconds.</summary>
    private const float HalvingTime = 0.16f;

    private TOUCH_STATUS touchStatus = TOUCH_STATUS.UP;
    private InterfaceTouch finger = InterfaceTouch.Get(0);

    /// <summary>The point on the camera plane that stays under the finger during a drag.</summary>
    private Vector3 startPosition;

    /// <summary>The speed at which the camera coasts after a drag, in world units per <see cref="HalvingTime"/>.</summary>
    private Vector3 oldTrans;

    private CameraPinch? cameraPinch;

    public enum TOUCH_STATUS
    {
        UP,
        TAP,
        LONGTAP,
        MOVE,
    }

    public bool IsLongTap => touchStatus == TOUCH_STATUS.LONGTAP;

    /// <summary>Whether a tap, a long tap or a drag with one finger is in progress on the field.</summary>
    public bool Swiping => touchStatus != TOUCH_STATUS.UP;

    /// <summary>Whether a drag is in progress.</summary>
    public bool IsReallySwiping => touchStatus == TOUCH_STATUS.MOVE;

    /// <summary>Length of this frame in real time, independent of the battle's speed, in seconds; 0.1 at most.</summary>
    public float RealDeltaTime => Time.ClampedRealDelta;

    private Transform CameraTransform => GameEnvironment.GetMainCameraTransform()!;

    public void OnStartTouch(TouchWrapper touch)
    {
        if (!Swiping && touch.phase == TouchPhase.Began && TouchSystem.TouchCount == 1)
            StartTap(InterfaceTouch.Get(0));
    }

    /// <summary>Returns whether a movement between the two positions within one frame is a drag.</summary>
    public bool CompareMovement(Vector2 oldPos, Vector2 currentPos) => finger.IsDragMovement(oldPos, currentPos);

    /// <summary>Moves the field by a number of pixels. Used while the player drags a button that floats over the field.</summary>
    public void MoveByPixels(Vector2 pixels)
    {
        if (TouchSystem.SwipeEnabled && !BackgroundMode.IsEnabled && GameEnvironment.GetMainCamera() is { } camera)
            CameraTransform.Position += GetPointOnCameraPlane(camera, Vector2.Zero) - GetPointOnCameraPlane(camera, pixels);
    }

    public void VariableUpdate()
    {
        if (GameEnvironment.GetMainCamera() is not { } camera || BackgroundMode.IsEnabled)
        {
            Stop();
            return;
        }
        if (!TouchSystem.SwipeEnabled || cameraPinch is { TargetMode: true })
        {
            // Detects drags during an automatic zoom, too, so that lifting the finger doesn't select a building.
            if (Swiping && cameraPinch is { TargetMode: true })
                DetectDrag();
            // Ends the drag if its finger was lifted. Otherwise the next touch would continue the drag, and a flick would take effect later.
            if (!Swiping || !finger.IsDown)
                Stop();
            // Restarts the drag in each frame. Otherwise the field would jump to the finger as soon as the camera can be moved again.
            else
                StartTap(finger);
            return;
        }
        Coast();
        var count = TouchSystem.TouchCount;
        // After a pinch, the remaining finger can drag the field.
        if (!Swiping && count == 1 && cameraPinch is { WasPinching: true })
        {
            var remainingFinger = InterfaceTouch.Get(InterfaceTouch.Get(1).IsDown ? 1 : 0);
            remainingFinger.RestartGesture();
            StartTap(remainingFinger);
        }
        // Checked even if there is no touch any more, because the mouse can be moved and released in the same frame.
        if (Swiping && !IsReallySwiping && count <= 1)
            DetectDrag();
        if (IsReallySwiping && TargetMode && targetModeCancelable)
            EndTargetMode();
        // Drags even in the frame in which the finger is lifted: at a low frame rate, most of the movement can be in that frame.
        else if (IsReallySwiping && !TargetMode && !finger.IsCanceled && count <= 1)
            Drag(camera);
        if (count != 1 || !finger.IsDown)
            touchStatus = TOUCH_STATUS.UP;
    }

    /// <summary>Keeps the view on the land.</summary>
    public void VariableLateUpdate()
    {
        if (GameEnvironment.GetMainCamera() is not { } camera)
            return;
        // At the start of a game mode, the view is larger than the land while it zooms in. Limiting it to the land would move it off the centre.
        // So the position is limited as if the view already had its maximum size. Otherwise the field would jump when the view reaches that size.
        var size = camera.Size;
        if (cameraPinch is { TargetMode: true })
            camera.Size = MathF.Min(size, cameraPinch.MaxZoom);
        if (TryAdjustCoordinates(TOP_LEFT_FIELD_WORLD_POINT, BOTTOM_RIGHT_FIELD_WORLD_POINT, CameraTransform.Position, false, out var adjusted))
            CameraTransform.Position = adjusted;
        camera.Size = size;
    }

    protected override void OnStart()
    {
        TouchSystem.AddBeginTouchObserver(TouchPriority.SwipeSystem, OnStartTouch, 0);
        cameraPinch = SceneObject.GetComponent<CameraPinch>();
    }

    protected override void OnDestroy() => TouchSystem.RemoveBeginTouchObserver(OnStartTouch, 0);

    private static Vector3 GetPointOnCameraPlane(Camera camera, Vector2 pixel) => camera.ScreenToWorld(new Vector3(pixel, 0));

    private void StartTap(InterfaceTouch touch)
    {
        finger = touch;
        SetStartPosition();
        (touchStatus, oldTrans) = (TOUCH_STATUS.TAP, Vector3.Zero);
    }

    private void SetStartPosition() => startPosition = GetPointOnCameraPlane(GameEnvironment.GetMainCamera()!, finger.Position);

    /// <summary>Ends the drag without coasting.</summary>
    private void Stop() => (touchStatus, oldTrans) = (TOUCH_STATUS.UP, Vector3.Zero);

    private void DetectDrag()
    {
        var isBattle = TouchSystem.FieldComponent?.GameLogicComponent is { IsBattleMode: true };
        // A finger that summons units along its path must not move the map.
        var isSummoning = isBattle && GameEnvironment.IsSummoning();
        if (!isSummoning && (IsLongTap ? finger.IsBeyondTapDistance : finger.IsFieldDrag))
        {
            // A slow finger has moved far before it counts as a drag, so the drag starts at its current position. Otherwise the field would jump.
            if (!finger.WasQuick)
                SetStartPosition();
            touchStatus = TOUCH_STATUS.MOVE;
            TouchSystem.Invalidate(finger.Id);
        }
        else if (isSummoning || isBattle && finger.Age > LongTapTime)
            touchStatus = TOUCH_STATUS.LONGTAP;
    }

    private void Drag(Camera camera)
    {
        var offset = startPosition - GetPointOnCameraPlane(camera, finger.Position);
        // Removes the movement along the viewing direction, which the limits at the edges can cause. It is invisible, but as a speed it would make
        // the camera coast far away.
        offset -= CameraTransform.Forward * Vector3.Dot(offset, CameraTransform.Forward);
        CameraTransform.Position += offset;
        // Coast reduces this speed in each frame, so the last movements before the release have the greatest effect.
        oldTrans += offset * 0.7f;
    }

    /// <summary>
    /// Moves the camera after a flick. The speed halves every <see cref="HalvingTime"/> seconds, at any frame rate. During a drag or an automatic
    /// movement, only reduces the speed, 1.75 times as fast.
    /// </summary>
    private void Coast()
    {
        var isCoasting = !Swiping && !TargetMode;
        if (oldTrans.LengthSquared() < MinVariation)
        {
            oldTrans = Vector3.Zero;
            return;
        }
        var halvings = RealDeltaTime * (isCoasting ? 1 : 1.75f) / HalvingTime;
        if (halvings >= 1)
        {
            var whole = (int)halvings;
            // Approximates the distance during these halvings: oldTrans * (1 − 2^−whole) / ln 2.
            if (isCoasting)
                CameraTransform.Position += oldTrans * ((2 * whole - 1) * 0.7213475f / whole);
            oldTrans *= MathF.Pow(0.5f, whole);
            halvings -= whole;
        }
        if (halvings <= 0.003f)
            return;
        // Cubic approximations: during n halvings, the distance is oldTrans * (1 − 2^−n) / ln 2, and the speed falls to oldTrans * 2^−n.
        if (isCoasting)
            CameraTransform.Position += oldTrans * (((0.0568f * halvings - 0.3324f) * halvings + 0.9969f) * halvings + 0.0002f);
        oldTrans *= ((-0.0394f * halvings + 0.2304f) * halvings - 0.691f) * halvings + 0.9999f;
    }
}
