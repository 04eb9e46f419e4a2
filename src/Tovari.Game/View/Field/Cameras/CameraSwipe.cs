using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Moves the camera over the field: the point under the finger stays there, after a flick the camera coasts, and the view
/// never leaves the field. The session drives it.
/// </summary>
public partial class CameraSwipe : Component
{
    public const float LongTapTime = 0.25f;

    private const float MinVariation = 0.0001f;
    private const float HalvingTime = 0.16f;

    private TOUCH_STATUS touchStatus = TOUCH_STATUS.UP;
    private TOUCH_STATUS touchStatusNext = TOUCH_STATUS.NONE;
    private bool swiping;
    private Vector2 startPosition2D;
    private Vector3 startPosition;
    private Vector2 oldPosition;
    private Vector3 oldTrans;
    private float tapTime;
    private bool inertia;
    private float prevTimeScale = 1;
    private float timeScaleInv = 1;
    private CameraPinch? cameraPinch;

    /// <summary>A drag has come farther than the root of this, in pixels. A hand trembles as much on a fine screen.</summary>
    public static float SwipeMovement => VKUIElementUtils.LEAST_DRAG * VKUIElementUtils.LEAST_DRAG;

    /// <summary>Pixels in a second that a finger exceeds when it drags.</summary>
    public static float SwipeSpeed => 200 * Screen.Scale;

    public enum TOUCH_STATUS
    {
        /// <summary>No change waits.</summary>
        NONE = -1,
        UP,
        TAP,
        LONGTAP,
        MOVE,
    }

    public bool IsLongTap => touchStatus == TOUCH_STATUS.LONGTAP;

    /// <summary>A finger rests or drags.</summary>
    public bool Swiping => swiping;

    public bool IsReallySwiping => touchStatus == TOUCH_STATUS.MOVE;

    /// <summary>Seconds of this frame for hands: a faster battle doesn't make them quicker.</summary>
    public float RealDeltaTime => Time.Delta * timeScaleInv;

    private Transform CameraPlace => GameEnvironment.GetMainCameraTransform()!;

    public void OnStartTouch(TouchWrapper touch)
    {
        if (touchStatus == TOUCH_STATUS.UP && touch.phase == TouchPhase.Began && TouchSystem.TouchCount == 1)
            StartTap();
    }

    /// <summary>Whether a finger that was there and is here now drags.</summary>
    public bool CompareMovement(Vector2 oldPos, Vector2 currentPos)
        => IsBeyondTap(currentPos) || IsQuick(oldPos, currentPos) && Vector2.DistanceSquared(startPosition2D, currentPos) > SwipeMovement;

    /// <summary>Moves the field with a finger that came down on something over it.</summary>
    public void Pull(Vector2 pixels)
    {
        if (TouchSystem.SwipeEnabled && !BackgroundMode.IsEnabled && GameEnvironment.GetMainCamera() is { } camera)
            CameraPlace.Position += OnCameraPlane(camera, Vector2.Zero) - OnCameraPlane(camera, pixels);
    }

    public void VariableUpdate()
    {
        if (!TouchSystem.SwipeEnabled || cameraPinch is { TargetMode: true } || GameEnvironment.GetMainCamera() is not { } camera)
        {
            // Else the next touch would drag on from where this finger was, or the field would fly to the mouse.
            if (TouchSystem.GetSafeTouchFromId(0).phase == TouchPhase.Ended)
                (touchStatus, touchStatusNext) = (TOUCH_STATUS.UP, TOUCH_STATUS.NONE);
            // Who took hold of the field while it still changed its size would see it jump.
            else if (touchStatus != TOUCH_STATUS.UP && cameraPinch is { TargetMode: true })
                StartTap();
            return;
        }
        if (BackgroundMode.IsEnabled)
        {
            Release();
            inertia = false;
            return;
        }
        if (prevTimeScale != Time.Scale)
        {
            prevTimeScale = Time.Scale;
            timeScaleInv = prevTimeScale < 0.01f ? 1 : 1 / prevTimeScale;
        }
        Coast();
        var count = TouchSystem.TouchCount;
        // The finger left over from a pinch goes on as a drag.
        if (touchStatus == TOUCH_STATUS.UP && count == 1 && cameraPinch is { WasPinching: true })
            StartTap();
        // A quick hand lets the mouse go in the frame in which it still moves.
        if (touchStatus is TOUCH_STATUS.TAP or TOUCH_STATUS.LONGTAP && count <= 1)
            DiscernTap();
        if (touchStatus != TOUCH_STATUS.UP && count != 1 || count == 1 && TouchSystem.GetSafeTouchFromId(0).phase == TouchPhase.Ended)
        {
            // The hand has come farther since the last frame. On a slow machine that may be all of its way.
            if ((touchStatus == TOUCH_STATUS.MOVE || touchStatusNext == TOUCH_STATUS.MOVE) && !TargetMode && Input.GetTouch(0).Phase == TouchPhase.Ended)
                Drag(camera);
            Release();
        }
        if (touchStatusNext != TOUCH_STATUS.NONE)
            (touchStatus, touchStatusNext) = (touchStatusNext, TOUCH_STATUS.NONE);
        if (touchStatus != TOUCH_STATUS.MOVE || !targetModeCancelable)
            return;
        if (TargetMode)
            EndTargetMode();
        else
            Drag(camera);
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

    private void StartTap()
    {
        var pixel = TouchSystem.GetSafeTouchFromId(0).position;
        startPosition2D = oldPosition = pixel;
        startPosition = OnCameraPlane(GameEnvironment.GetMainCamera()!, pixel);
        tapTime = 0;
        inertia = false;
        oldTrans = Vector3.Zero;
        (touchStatus, touchStatusNext) = (TOUCH_STATUS.TAP, TOUCH_STATUS.NONE);
        swiping = true;
    }

    private void Release()
    {
        if (oldTrans.Length() > MinVariation)
            inertia = true;
        touchStatusNext = TOUCH_STATUS.UP;
    }

    private bool IsQuick(Vector2 oldPos, Vector2 currentPos) => Vector2.Distance(oldPos, currentPos) > SwipeSpeed * RealDeltaTime;

    /// <summary>Whether the finger went quickly all the way, and not just in this frame.</summary>
    private bool WasQuick(Vector2 pixel) => Vector2.Distance(startPosition2D, pixel) > SwipeSpeed * (tapTime + RealDeltaTime);

    /// <summary>Then it drags, however slowly.</summary>
    private bool IsBeyondTap(Vector2 pixel) => Vector2.Distance(startPosition2D, pixel) > VKUIElementUtils.LONGEST_TAP;

    private void DiscernTap()
    {
        var pixel = TouchSystem.GetSafeTouchFromId(0).position;
        var isBattle = TouchSystem.FieldComponent?.GameLogicComponent is { IsBattleMode: true };
        // Whoever sends units along his way doesn't mean the map.
        if (isBattle && GameEnvironment.IsSummoning())
        {
            touchStatusNext = TOUCH_STATUS.LONGTAP;
            return;
        }
        // Where a click ends, the mouse may be on its way to the next one already.
        if (touchStatus == TOUCH_STATUS.LONGTAP || TouchSystem.TouchCount == 0 ? IsBeyondTap(pixel) : CompareMovement(oldPosition, pixel))
        {
            // The field would jump after a hand that began slowly, which has come far by now.
            if (!WasQuick(pixel))
                startPosition = OnCameraPlane(GameEnvironment.GetMainCamera()!, pixel);
            touchStatusNext = TOUCH_STATUS.MOVE;
            TouchSystem.Invalidate(0);
            return;
        }
        tapTime += RealDeltaTime;
        if (isBattle && tapTime > LongTapTime)
            touchStatusNext = TOUCH_STATUS.LONGTAP;
        oldPosition = pixel;
    }

    private void Drag(Camera camera)
    {
        var way = startPosition - OnCameraPlane(camera, TouchSystem.GetSafeTouchFromId(0).position);
        // An edge may have moved the camera along its view. Nobody sees that, but as speed it would throw the field far off.
        way -= CameraPlace.Forward * Vector3.Dot(way, CameraPlace.Forward);
        CameraPlace.Position += way;
        oldTrans += way * 0.7f;
    }

    /// <summary>The speed halves every <see cref="HalvingTime"/>, whatever the frame rate.</summary>
    private void Coast()
    {
        var isCoasting = touchStatus == TOUCH_STATUS.UP && inertia && !TargetMode;
        if (oldTrans.LengthSquared() < MinVariation)
        {
            inertia = false;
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
