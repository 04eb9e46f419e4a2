using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Who is told first of a touch.</summary>
public enum TouchPriority
{
    Highest,
    High,
    GameField,
    SwipeSystem,
    Lowest,
}

/// <summary>A touch as observers get it.</summary>
/// <param name="fingerId">0 to 6; without fingers the number of the mouse button.</param>
/// <param name="position">Pixels from the bottom left of the screen.</param>
public readonly record struct TouchWrapper(int fingerId, Vector2 position, TouchPhase phase)
{
    public override string ToString() => $"[TouchWrapper]{fingerId}:{position}:{phase}";
}

/// <summary>
/// Follows every finger over the floor of the field and tells observers of its begin and end, the most urgent ones first.
/// Who claims a touch with <see cref="Invalidate"/> ends the round for all after him. The session drives it.
/// </summary>
public sealed partial class TouchSystem
{
    public const int MAX_PRIORITY = (int)TouchPriority.Highest;
    public const int MIN_PRIORITY = (int)TouchPriority.Lowest;
    public const int MAX_TOUCH_COUNT = 7;

    private static readonly VectorFixedPoint2 Nowhere = new(-1, -1);
    private static readonly Plane Floor = new(Vector3.UnitY, 0);

    private readonly int touchId;
    private readonly Dictionary<int, ClearableList<Action<TouchWrapper>>> beginTouchLists = [];
    private readonly Dictionary<int, ClearableList<Action<TouchWrapper>>> endTouchLists = [];

    private VectorFixedPoint2 fieldTouchPos = Nowhere;
    private VectorFixedPoint2 touchPos = Nowhere;
    private VectorFixedPoint2 lastTouchPos = Nowhere;
    private bool isFieldTouchInside;
    private Vector3 startPoint;
    private Vector2 meantPixel;
    private bool invalidated;
    private bool invalidatedCurrentPhase;
    private bool firstTouchStarted;
    private bool isTouchOutsideLimit;

    private TouchSystem(int touchId) => this.touchId = touchId;

    /// <summary>What a drag on the field does.</summary>
    public enum TFieldMode
    {
        SELECTION,
        MOVE,
    }

    /// <summary>False from the choice of a building until no finger is down: one touch chooses one thing.</summary>
    public static bool TouchAvailable { get => Own.TouchAvailable; set => Own.TouchAvailable = value; }

    /// <summary>The field whose floor is touched.</summary>
    public static FieldComponent? FieldComponent { get => Own.FieldComponent; set => Own.FieldComponent = value; }

    public static TFieldMode FieldMode { get => Own.FieldMode; set => Own.FieldMode = value; }

    /// <summary>Fingers or mouse buttons that are down in this frame.</summary>
    public static int TouchCount => Own.TouchCount;

    /// <summary>Whether the camera may be moved and zoomed: nobody has locked the field, and touches aren't paused.</summary>
    public static bool SwipeEnabled => Own is { Locks.Count: 0, IsPaused: false };

    public static VectorFixedPoint2 FieldTouchPos => GetFieldTouchPos(0);

    public static VectorFixedPoint2 TouchPos => GetTouchPos(0);

    /// <summary>The same, also after the touch has ended.</summary>
    public static VectorFixedPoint2 LastTouchPos => Own.Instances[0].lastTouchPos;

    /// <summary>
    /// The pixel that the first touch means. As long as it may be a tap, that is where the things now show on which the finger came
    /// down: the view may have moved under it.
    /// </summary>
    public static Vector2 MeantPixel => Own.Instances[0].meantPixel;

    private static State Own => World.Current.State<State>();

    public static void AddBeginTouchObserver(TouchPriority priority, Action<TouchWrapper> action, int touchId)
        => Add(Own.Instances[touchId].beginTouchLists, priority, action);

    public static void AddEndTouchObserver(TouchPriority priority, Action<TouchWrapper> action, int touchId)
        => Add(Own.Instances[touchId].endTouchLists, priority, action);

    public static void RemoveBeginTouchObserver(Action<TouchWrapper> action, int touchId)
        => Remove(Own.Instances[touchId].beginTouchLists, action);

    public static void RemoveEndTouchObserver(Action<TouchWrapper> action, int touchId)
        => Remove(Own.Instances[touchId].endTouchLists, action);

    public static void WipeAllObservers(TouchPriority priority)
    {
        if (!IsValid(priority))
            DebugLog.LogError($"Using invalid priority to wipe! Range {MAX_PRIORITY}-{MIN_PRIORITY}, parameter {priority}");
        foreach (var touch in Own.Instances)
        {
            touch.beginTouchLists.Remove((int)priority);
            touch.endTouchLists.Remove((int)priority);
        }
    }

    /// <summary>Where the touch is in cells, kept on the field; (−1, −1) when it is nowhere.</summary>
    public static VectorFixedPoint2 GetFieldTouchPos(int touchId) => Own.Instances[touchId].fieldTouchPos;

    /// <summary>The same without being kept on the field.</summary>
    public static VectorFixedPoint2 GetTouchPos(int touchId) => Own.Instances[touchId].touchPos;

    public static bool IsFieldTouchInside(int touchId) => Own.Instances[touchId].isFieldTouchInside;

    public static bool IsTouchOutsideLimit(int touchId) => Own.Instances[touchId].isTouchOutsideLimit;

    /// <summary>
    /// Whether the touch still lasts. Who holds something with it isn't told of its end while touches are paused, the game waits
    /// or a window is open.
    /// </summary>
    public static bool IsDown(int touchId) => Own.Instances[touchId].firstTouchStarted;

    /// <summary>
    /// Whether no touch lasts from the frame before: what begins now begins anew. On a slow machine the next touch comes before any frame
    /// has counted none.
    /// </summary>
    public static bool IsFree => !Array.Exists(Own.Instances, static touch => touch.firstTouchStarted);

    /// <summary>Claims the touch until it is over: nobody after the caller hears of it, not of its end either.</summary>
    public static void Invalidate(int touchId) => Own.Instances[touchId].invalidated = true;

    /// <summary>Claims this begin or end alone.</summary>
    public static void InvalidateCurrentPhase(int touchId) => Own.Instances[touchId].invalidatedCurrentPhase = true;

    public static bool IsSelectionOrMoveAvailable() => TouchAvailable;

    /// <summary>The touch as it is; one that was claimed reads as cancelled until it ends.</summary>
    public static TouchWrapper GetSafeTouchFromId(int id)
    {
        var touch = GetRawTouch(id);
        return Own.Instances[id].IsClaimed && touch.phase != TouchPhase.Ended ? touch with { phase = TouchPhase.Canceled } : touch;
    }

    public static void PauseTouchSystem(bool isPaused) => Own.IsPaused = isPaused;

    /// <summary>Keeps the camera where it is until this owner unlocks the field, whoever else does so meanwhile.</summary>
    public static void Lock(object owner) => Own.Locks.Add(owner);

    public static void Unlock(object owner) => Own.Locks.Remove(owner);

    /// <summary>For a session that ends, whoever may still have a lock.</summary>
    public static void UnlockAll() => Own.Locks.Clear();

    /// <summary>The point of the floor that shows at that pixel, in cells and kept on the field.</summary>
    public static VectorFixedPoint2 ScreenToFixedPoint(Vector2 screenPos)
    {
        if (GameEnvironment.GetMainCamera() is not { } camera)
            return VectorFixedPoint2.ZERO;
        if (!camera.ScreenRay(screenPos).TryHit(Floor, out var point) || !FieldComponent.Exists())
            return Nowhere;
        FieldComponent.GetFixedPointPositionFromWorldPosition(point, out var position);
        return position;
    }

    public static VectorFixedPoint2 GetCurrentCenterPoint() => ScreenToFixedPoint(new Vector2(Screen.Width, Screen.Height) * 0.5f);

    /// <summary>Reads where the touches are.</summary>
    public static void VariableUpdate()
    {
        var own = Own;
        own.TouchCount = Math.Max(Input.Touches.Count, Input.MousePinch.Count);
        // A right click beside the left button is no second finger, which would zoom and let go of what is held.
        for (var button = 0; button < 2 && own.TouchCount == 0; button++)
        {
            if (Input.GetTouch(button).Phase is not (TouchPhase.Ended or TouchPhase.Canceled))
                own.TouchCount++;
        }
        if (GameEnvironment.GetMainCamera() is not { } camera || BackgroundMode.IsEnabled)
        {
            // What begins or ends on a window isn't meant for the field, which may be back by the time the finger lifts.
            foreach (var touch in own.Instances)
                touch.invalidated = true;
            return;
        }
        if (IsFree)
            own.TouchAvailable = true;
        foreach (var touch in own.Instances)
            touch.Locate(camera, own.FieldComponent);
    }

    /// <summary>Tells the observers of what began and ended in this frame.</summary>
    public static void VariableLateUpdate()
    {
        var own = Own;
        foreach (var touch in own.Instances)
            touch.Dispatch(own);
    }

    /// <summary>The finger of that id, else that of the wheel, else the mouse button.</summary>
    private static TouchWrapper GetRawTouch(int id)
    {
        var touch = IsFromWheel(id) ? Input.MousePinch[id] : Input.GetTouch(id);
        return new TouchWrapper(id, touch.Position, touch.Phase == TouchPhase.Canceled ? TouchPhase.Ended : touch.Phase);
    }

    private static bool IsFromWheel(int id) => Input.Touches.Count == 0 && id < Input.MousePinch.Count;

    private static void Add(
        Dictionary<int, ClearableList<Action<TouchWrapper>>> lists, TouchPriority priority, Action<TouchWrapper> action)
    {
        if (!IsValid(priority))
            DebugLog.LogError($"Using invalid priority! Range {MAX_PRIORITY}-{MIN_PRIORITY}, parameter {(int)priority}");
        if (!lists.TryGetValue((int)priority, out var list))
            lists.Add((int)priority, list = new ClearableList<Action<TouchWrapper>>());
        list.Add(action);
    }

    private static void Remove(Dictionary<int, ClearableList<Action<TouchWrapper>>> lists, Action<TouchWrapper> action)
    {
        foreach (var list in lists.Values)
            list.Remove(action);
    }

    private static bool IsValid(TouchPriority priority) => (int)priority is >= MAX_PRIORITY and <= MIN_PRIORITY;

    /// <summary>Whether the interface takes a touch there.</summary>
    private static bool IsOnInterface(Vector2 pixel)
        => Loader.IsFullScreen || World.Current.Module<InterfaceTouches>().Find(pixel) != null;

    private static bool IsWaiting => Loader.IsLoading || Loader.IsAwaitingAnswer;

    private bool IsClaimed => invalidated || invalidatedCurrentPhase;

    private void Locate(Camera camera, FieldComponent? field)
    {
        var touch = GetRawTouch(touchId);
        if (touch.phase == TouchPhase.Ended && !firstTouchStarted)
            return;
        if (touch.phase == TouchPhase.Began)
        {
            // The wheel's fingers zoom and touch nothing.
            invalidated |= IsFromWheel(touchId) || IsOnInterface(touch.position);
            // A message may have switched off what took the press in this very frame.
            invalidated |= World.Current.Module<InterfaceTouches>().IsOnInterface(touchId);
            startPoint = camera.ScreenToWorld(new Vector3(touch.position, 0));
        }
        var (finger, start) = (InterfaceTouch.Of(touchId), camera.WorldToScreen(startPoint));
        meantPixel = finger.MayBeTap ? new Vector2(start.X, start.Y) : touch.position;
        // What has come up under the finger meanwhile takes the tap, though it gets no click of it.
        invalidated |= touch.phase == TouchPhase.Ended && finger.MayBeTap && IsOnInterface(finger.Start);
        if (!field.Exists())
            return;
        if (IsWaiting || !camera.ScreenRay(meantPixel).TryHit(Floor, out var point))
        {
            Forget();
            return;
        }
        isFieldTouchInside = field.GetFixedPointPositionFromWorldPosition(point, out fieldTouchPos);
        field.GetFixedPointPositionFromWorldPositionWithoutClamp(point, out touchPos);
        lastTouchPos = touchPos;
    }

    private void Dispatch(State own)
    {
        var touch = GetRawTouch(touchId);
        isTouchOutsideLimit = false;
        if (touch.phase == TouchPhase.Began)
        {
            firstTouchStarted = true;
            isTouchOutsideLimit = own.Limit is { } limit && !limit.Contains(touch.position);
            // What the player clicks on twice may have gone with the first click. The second one chooses nothing, but can still pull the field.
            var isSecondClick = VKUIElementComponentNGUI.IsSecondClick(touch.position);
            Tell(beginTouchLists, own, isSecondClick ? TouchPriority.SwipeSystem : TouchPriority.Highest);
            invalidated |= isSecondClick;
        }
        else if (touch.phase == TouchPhase.Ended && firstTouchStarted)
        {
            firstTouchStarted = false;
            if (own.Limit is { } limit)
            {
                // The claim and the place are reset in the next frame.
                if (!limit.Contains(touch.position) || IsClaimed || touchId != 0)
                    return;
                if (own.DisableTouchLimit)
                    EndLimitTouch();
            }
            Tell(endTouchLists, own, TouchPriority.Highest);
        }
        invalidatedCurrentPhase = false;
        if (touch.phase != TouchPhase.Ended && own.TouchCount != 0)
            return;
        Forget();
        invalidated = false;
    }

    private void Tell(Dictionary<int, ClearableList<Action<TouchWrapper>>> lists, State own, TouchPriority first)
    {
        if (IsWaiting || own.IsPaused)
            return;
        for (var priority = (int)first; priority < MIN_PRIORITY; priority++)
        {
            if (!lists.TryGetValue(priority, out var list))
                continue;
            // Read live: who joins behind the present one is told as well.
            for (var i = 0; i < list.size && !IsClaimed; i++)
                Guard.Run(GetSafeTouchFromId(touchId), list[i]);
        }
    }

    private void Forget() => (fieldTouchPos, touchPos, isFieldTouchInside) = (Nowhere, Nowhere, false);

    private class State
    {
        public TouchSystem[] Instances { get; } = [.. Enumerable.Range(0, MAX_TOUCH_COUNT).Select(static id => new TouchSystem(id))];

        public bool TouchAvailable { get; set; }

        public FieldComponent? FieldComponent { get; set; }

        public TFieldMode FieldMode { get; set; }

        public int TouchCount { get; set; }

        public HashSet<object> Locks { get; } = [];

        public bool IsPaused { get; set; }

        public bool DisableTouchLimit { get; set; }

        public TouchLimit? Limit { get; set; }
    }
}
