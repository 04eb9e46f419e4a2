using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Moves the camera over the field: the point under the finger stays there, after a flick the camera coasts, and the view
/// never leaves the field. The session drives it.
/// </summary>
public partial class CameraSwipe : Component
{
    /// <summary>In seconds. In a battle a finger that stays longer doesn't tap any more.</summary>
    public const float LongTapTime = 0.25f;

    private const float MinVariation = 0.0001f;
    private const float HalvingTime = 0.16f;

    private TOUCH_STATUS touchStatus = TOUCH_STATUS.UP;
    private InterfaceTouch finger = InterfaceTouch.Of(0);
    private Vector3 startPosition;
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

    /// <summary>A finger rests or drags.</summary>
    public bool Swiping => touchStatus != TOUCH_STATUS.UP;

    public bool IsReallySwiping => touchStatus == TOUCH_STATUS.MOVE;

    /// <summary>Seconds of this frame for hands: a faster battle doesn't make them quicker.</summary>
    public float RealDeltaTime => Time.SeenDelta;

    private Transform CameraPlace => GameEnvironment.GetMainCameraTransform()!;

    public void OnStartTouch(TouchWrapper touch)
    {
        if (!Swiping && touch.phase == TouchPhase.Began && TouchSystem.TouchCount == 1)
            StartTap(InterfaceTouch.Of(0));
    }

    /// <summary>Whether a finger that was there and is here now drags.</summary>
    public bool CompareMovement(Vector2 oldPos, Vector2 currentPos) => finger.WouldPull(oldPos, currentPos);

    /// <summary>Moves the field with a finger that came down on something over it.</summary>
    public void Pull(Vector2 pixels)
    {
        if (TouchSystem.SwipeEnabled && !BackgroundMode.IsEnabled && GameEnvironment.GetMainCamera() is { } camera)
            CameraPlace.Position += OnCameraPlane(camera, Vector2.Zero) - OnCameraPlane(camera, pixels);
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
            // Who pulls before the view stands still doesn't mean the building on which he lets go.
            if (Swiping && cameraPinch is { TargetMode: true })
                DiscernTap();
            // Else the next touch would drag on from where this finger was, and after a flick the field would fly on later.
            if (!Swiping || !finger.IsDown)
                Stop();
            // Who took hold of the field while it still changed its size would see it jump.
            else if (cameraPinch is { TargetMode: true })
                StartTap(finger);
            return;
        }
        Coast();
        var count = TouchSystem.TouchCount;
        // The finger left over from a pinch goes on as a drag.
        if (!Swiping && count == 1 && cameraPinch is { WasPinching: true })
        {
            var left = InterfaceTouch.Of(InterfaceTouch.Of(1).IsDown ? 1 : 0);
            left.BeginAnew();
            StartTap(left);
        }
        // A quick hand lets the mouse go in the frame in which it still moves.
        if (Swiping && !IsReallySwiping && count <= 1)
            DiscernTap();
        if (IsReallySwiping && TargetMode && targetModeCancelable)
            EndTargetMode();
        // The hand may have come farther since the last frame also where it lifts. On a slow machine that may be all of its way.
        else if (IsReallySwiping && !TargetMode && !finger.IsGivenUp && count <= 1)
            Drag(camera);
        if (count != 1 || !finger.IsDown)
            touchStatus = TOUCH_STATUS.UP;
    }

    /// <summary>Keeps the view on the field, after everybody had his say.</summary>
    public void VariableLateUpdate()
    {
        // On its way in from afar the view is larger than the field, and would be pushed off the middle.
        if (GameEnvironment.GetMainCamera() is not { } camera || cameraPinch is { TargetMode: true } && camera.Size > cameraPinch.MaxZoom)
            return;
        if (TryAdjustCoordinates(TOP_LEFT_FIELD_WORLD_POINT, BOTTOM_RIGHT_FIELD_WORLD_POINT, CameraPlace.Position, false, out var adjusted))
            CameraPlace.Position = adjusted;
    }

    protected override void OnStart()
    {
        TouchSystem.AddBeginTouchObserver(TouchPriority.SwipeSystem, OnStartTouch, 0);
        cameraPinch = SceneObject.GetComponent<CameraPinch>();
    }

    protected override void OnDestroy() => TouchSystem.RemoveBeginTouchObserver(OnStartTouch, 0);

    private static Vector3 OnCameraPlane(Camera camera, Vector2 pixel) => camera.ScreenToWorld(new Vector3(pixel, 0));

    private void StartTap(InterfaceTouch with)
    {
        finger = with;
        TakeHold();
        (touchStatus, oldTrans) = (TOUCH_STATUS.TAP, Vector3.Zero);
    }

    private void TakeHold() => startPosition = OnCameraPlane(GameEnvironment.GetMainCamera()!, finger.Position);

    /// <summary>Lets go without a swing.</summary>
    private void Stop() => (touchStatus, oldTrans) = (TOUCH_STATUS.UP, Vector3.Zero);

    private void DiscernTap()
    {
        var isBattle = TouchSystem.FieldComponent?.GameLogicComponent is { IsBattleMode: true };
        // Whoever sends units along his way doesn't mean the map.
        var isSummoning = isBattle && GameEnvironment.IsSummoning();
        if (!isSummoning && (IsLongTap ? finger.IsBeyondTap : finger.IsPull))
        {
            // The field would jump after a hand that began slowly, which has come far by now.
            if (!finger.WasQuick)
                TakeHold();
            touchStatus = TOUCH_STATUS.MOVE;
            TouchSystem.Invalidate(finger.Id);
        }
        else if (isSummoning || isBattle && finger.Age > LongTapTime)
            touchStatus = TOUCH_STATUS.LONGTAP;
    }

    private void Drag(Camera camera)
    {
        var way = startPosition - OnCameraPlane(camera, finger.Position);
        // An edge may have moved the camera along its view. Nobody sees that, but as speed it would throw the field far off.
        way -= CameraPlace.Forward * Vector3.Dot(way, CameraPlace.Forward);
        CameraPlace.Position += way;
        oldTrans += way * 0.7f;
    }

    /// <summary>The speed halves every <see cref="HalvingTime"/>, whatever the frame rate.</summary>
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
            if (isCoasting)
                CameraPlace.Position += oldTrans * ((2 * whole - 1) * 0.7213475f / whole);
            oldTrans *= MathF.Pow(0.5f, whole);
            halvings -= whole;
        }
        if (halvings <= 0.003f)
            return;
        // Cubics close to (1 − 2^−a) / ln 2 and to 2^−a.
        if (isCoasting)
            CameraPlace.Position += oldTrans * (((0.0568f * halvings - 0.3324f) * halvings + 0.9969f) * halvings + 0.0002f);
        oldTrans *= ((-0.0394f * halvings + 0.2304f) * halvings - 0.691f) * halvings + 0.9999f;
    }
}
