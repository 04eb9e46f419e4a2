using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The order in which observers are notified of a touch.</summary>
public enum TouchPriority
{
    Highest,
    High,
    GameField,
    SwipeSystem,
    Lowest,
}

/// <summary>A touch as it is passed to observers.</summary>
/// <param name="fingerId">Number of the finger or mouse button, 0 to 6.</param>
/// <param name="position">Pixels from the bottom left of the screen.</param>
public readonly record struct TouchWrapper(int fingerId, Vector2 position, TouchPhase phase)
{
    public override string ToString() => $"[TouchWrapper]{fingerId}:{position}:{phase}";
}

/// <summary>
/// Tracks all touches on the field and notifies observers when they begin and end, in order of priority. An observer can claim a touch with
/// <see cref="Invalidate"/>, so that later observers aren't notified. Updated by the session.
/// </summary>
public sealed partial class TouchSystem
{
    public const int MAX_PRIORITY = (int)TouchPriority.Highest;
    public const int MIN_PRIORITY = (int)TouchPriority.Lowest;
    public const int MAX_TOUCH_COUNT = 7;

    private static readonly VectorFixedPoint2 NoPosition = new(-1, -1);
    private static readonly Plane Floor = new(Vector3.UnitY, 0);

    private readonly int touchId;
    private readonly Dictionary<int, ClearableList<Action<TouchWrapper>>> beginTouchLists = [];
    private readonly Dictionary<int, ClearableList<Action<TouchWrapper>>> endTouchLists = [];

    private VectorFixedPoint2 fieldTouchPos = NoPosition;
    private VectorFixedPoint2 touchPos = NoPosition;
    private VectorFixedPoint2 lastTouchPos = NoPosition;
    private bool isFieldTouchInside;

    /// <summary>World position where the touch began. Its pixel changes when the camera moves.</summary>
    private Vector3 startPoint;
    private Vector2 targetPixel;
    private bool invalidated;
    private bool invalidatedCurrentPhase;

    /// <summary>Whether the touch has begun and not ended yet.</summary>
    private bool firstTouchStarted;

    private bool isTouchOutsideLimit;

    private TouchSystem(int touchId) => this.touchId = touchId;

    /// <summary>The effect of a drag on the field: SELECTION moves the camera, MOVE the selected elements.</summary>
    public enum TFieldMode
    {
        SELECTION,
        MOVE,
    }

    /// <summary>
    /// Whether a touch can select an element. False after a selection until all fingers are lifted, so one touch selects one element.
    /// </summary>
    public static bool TouchAvailable { get => CurrentState.TouchAvailable; set => CurrentState.TouchAvailable = value; }

    /// <summary>The field to which the positions of touches refer.</summary>
    public static FieldComponent? FieldComponent { get => CurrentState.FieldComponent; set => CurrentState.FieldComponent = value; }

    public static TFieldMode FieldMode { get => CurrentState.FieldMode; set => CurrentState.FieldMode = value; }

    /// <summary>
    /// Number of fingers that are down or were lifted in this frame. The mouse counts as one finger while its left or right button is held, and as
    /// two while it zooms the field.
    /// </summary>
    public static int TouchCount => CurrentState.TouchCount;

    /// <summary>Whether the player can move and zoom the camera, because no owner has locked it.</summary>
    public static bool SwipeEnabled => CurrentState.Locks.Count == 0;

    /// <summary>
    /// Whether observers aren't notified of touches. The player can still zoom with the mouse, and continue to drag or pinch the field.
    /// </summary>
    public static bool IsPaused => CurrentState.IsPaused;

    public static VectorFixedPoint2 FieldTouchPos => GetFieldTouchPos(0);

    public static VectorFixedPoint2 TouchPos => GetTouchPos(0);

    /// <summary>Like <see cref="TouchPos"/>, but keeps its value after the touch has ended.</summary>
    public static VectorFixedPoint2 LastTouchPos => CurrentState.Instances[0].lastTouchPos;

    /// <summary>The pixel of the first touch. While the touch can still be a tap, this pixel moves with the field if the camera moves.</summary>
    public static Vector2 TargetPixel => CurrentState.Instances[0].targetPixel;

    private static State CurrentState => World.Current.State<State>();

    public static void AddBeginTouchObserver(TouchPriority priority, Action<TouchWrapper> action, int touchId)
        => Add(CurrentState.Instances[touchId].beginTouchLists, priority, action);

    public static void AddEndTouchObserver(TouchPriority priority, Action<TouchWrapper> action, int touchId)
        => Add(CurrentState.Instances[touchId].endTouchLists, priority, action);

    public static void RemoveBeginTouchObserver(Action<TouchWrapper> action, int touchId)
        => Remove(CurrentState.Instances[touchId].beginTouchLists, action);

    public static void RemoveEndTouchObserver(Action<TouchWrapper> action, int touchId)
        => Remove(CurrentState.Instances[touchId].endTouchLists, action);

    public static void WipeAllObservers(TouchPriority priority)
    {
        if (!IsValid(priority))
            DebugLog.LogError($"Using invalid priority to wipe! Range {MAX_PRIORITY}-{MIN_PRIORITY}, parameter {priority}");
        foreach (var touch in CurrentState.Instances)
        {
            touch.beginTouchLists.Remove((int)priority);
            touch.endTouchLists.Remove((int)priority);
        }
    }

    /// <summary>Returns the position of the touch in cells, clamped to the field; (−1, −1) for none.</summary>
    public static VectorFixedPoint2 GetFieldTouchPos(int touchId) => CurrentState.Instances[touchId].fieldTouchPos;

    /// <summary>Returns the position of the touch in cells, which may be outside the field; (−1, −1) for none.</summary>
    public static VectorFixedPoint2 GetTouchPos(int touchId) => CurrentState.Instances[touchId].touchPos;

    public static bool IsFieldTouchInside(int touchId) => CurrentState.Instances[touchId].isFieldTouchInside;

    public static bool IsTouchOutsideLimit(int touchId) => CurrentState.Instances[touchId].isTouchOutsideLimit;

    /// <summary>
    /// Returns whether the touch continues. Check this while the player is dragging an object: observers aren't notified of the end while touches
    /// are paused, the game is loading or waits for the server, or a window is open.
    /// </summary>
    public static bool IsDown(int touchId) => CurrentState.Instances[touchId].firstTouchStarted;

    /// <summary>
    /// Whether no touch continues from the previous frame. Don't check <see cref="TouchCount"/> for this: at a low frame rate it may never be
    /// 0 between two touches.
    /// </summary>
    public static bool IsFree => !Array.Exists(CurrentState.Instances, static touch => touch.firstTouchStarted);

    /// <summary>Claims the touch until it ends: no observer is notified of it any more, not even of its end.</summary>
    public static void Invalidate(int touchId) => CurrentState.Instances[touchId].invalidated = true;

    /// <summary>Claims only the current beginning or end of the touch, so that later observers aren't notified of it.</summary>
    public static void InvalidateCurrentPhase(int touchId) => CurrentState.Instances[touchId].invalidatedCurrentPhase = true;

    public static bool IsSelectionOrMoveAvailable() => TouchAvailable;

    /// <summary>Returns the touch with the number <paramref name="id"/>. A claimed touch has the phase Canceled until it ends.</summary>
    public static TouchWrapper GetSafeTouchFromId(int id)
    {
        var touch = GetRawTouch(id);
        return CurrentState.Instances[id].IsClaimed && touch.phase != TouchPhase.Ended ? touch with { phase = TouchPhase.Canceled } : touch;
    }

    /// <inheritdoc cref="IsPaused"/>
    public static void PauseTouchSystem(bool isPaused) => CurrentState.IsPaused = isPaused;

    /// <summary>
    /// Prevents the player from moving the camera until the same owner calls <see cref="Unlock"/>. Several owners can have locks at the same time.
    /// </summary>
    public static void Lock(object owner) => CurrentState.Locks.Add(owner);

    public static void Unlock(object owner) => CurrentState.Locks.Remove(owner);

    /// <summary>Removes the locks of all owners, at the end of a session.</summary>
    public static void UnlockAll() => CurrentState.Locks.Clear();

    /// <summary>Returns the point of the ground that is visible at a pixel, in cells, clamped to the field.</summary>
    public static VectorFixedPoint2 ScreenToFixedPoint(Vector2 screenPos)
    {
        if (GameEnvironment.GetMainCamera() is not { } camera)
            return VectorFixedPoint2.ZERO;
        if (!camera.GetScreenRay(screenPos).TryHit(Floor, out var point) || !FieldComponent.Exists())
            return NoPosition;
        FieldComponent.GetFixedPointPositionFromWorldPosition(point, out var position);
        return position;
    }

    /// <summary>Returns the point of the field in the centre of the screen, in cells.</summary>
    public static VectorFixedPoint2 GetCurrentCenterPoint() => ScreenToFixedPoint(new Vector2(Screen.Width, Screen.Height) * 0.5f);

    /// <summary>Updates the positions of the touches.</summary>
    public static void VariableUpdate()
    {
        var state = CurrentState;
        state.TouchCount = Math.Max(Input.Touches.Count, Input.MousePinchTouches.Count);
        // Two held mouse buttons count as one touch: two touches would zoom the field and drop the building that the player drags.
        if (state.TouchCount == 0 && (Input.IsButtonHeld(0) || Input.IsButtonHeld(1)))
            state.TouchCount = 1;
        if (GameEnvironment.GetMainCamera() is not { } camera || BackgroundMode.IsEnabled)
        {
            // A touch that begins while the field is hidden must not reach it, even if the field is visible again when the finger is lifted.
            foreach (var touch in state.Instances)
                touch.invalidated = true;
            return;
        }
        if (IsFree)
            state.TouchAvailable = true;
        foreach (var touch in state.Instances)
            touch.UpdatePosition(camera, state.FieldComponent);
    }

    /// <summary>Notifies the observers of touches that began or ended in this frame.</summary>
    public static void VariableLateUpdate()
    {
        var state = CurrentState;
        foreach (var touch in state.Instances)
            touch.Dispatch(state);
    }

    /// <summary>
    /// Returns the finger with that number or, if there is none, the mouse button with that number. While the mouse zooms the field, returns its two
    /// simulated fingers for 0 and 1.
    /// </summary>
    private static TouchWrapper GetRawTouch(int id)
    {
        var touch = IsMousePinchTouch(id) ? Input.MousePinchTouches[id] : Input.GetTouch(id);
        return new TouchWrapper(id, touch.Position, touch.Phase == TouchPhase.Canceled ? TouchPhase.Ended : touch.Phase);
    }

    private static bool IsMousePinchTouch(int id) => Input.Touches.Count == 0 && id < Input.MousePinchTouches.Count;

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

    /// <summary>Returns whether a touch at that pixel belongs to the interface.</summary>
    private static bool IsOnInterface(Vector2 pixel)
        => Loader.IsFullScreen || World.Current.Module<InterfaceTouchDispatcher>().Find(pixel) != null;

    private static bool IsWaiting => Loader.IsLoading || Loader.IsPlayerAwaitingAnswer;

    private bool IsClaimed => invalidated || invalidatedCurrentPhase;

    private void UpdatePosition(Camera camera, FieldComponent? field)
    {
        var touch = GetRawTouch(touchId);
        if (touch.phase == TouchPhase.Ended && !firstTouchStarted)
            return;
        if (touch.phase == TouchPhase.Began)
        {
            // The simulated fingers of the mouse only zoom.
            invalidated |= IsMousePinchTouch(touchId) || IsOnInterface(touch.position);
            // IsOnInterface isn't enough, because the touched object may have been hidden earlier in this frame.
            invalidated |= World.Current.Module<InterfaceTouchDispatcher>().StartedOnInterface(touchId);
            startPoint = camera.ScreenToWorld(new Vector3(touch.position, 0));
        }
        var (finger, start) = (InterfaceTouch.Get(touchId), camera.WorldToScreen(startPoint));
        targetPixel = finger.MayBeTap ? new Vector2(start.X, start.Y) : touch.position;
        // An interface object that appeared under the finger blocks the tap, although it gets no click itself.
        invalidated |= touch.phase == TouchPhase.Ended && finger.MayBeTap && IsOnInterface(finger.Start);
        if (!field.Exists())
            return;
        if (IsWaiting || !camera.GetScreenRay(targetPixel).TryHit(Floor, out var point))
        {
            ClearPosition();
            return;
        }
        isFieldTouchInside = field.GetFixedPointPositionFromWorldPosition(point, out fieldTouchPos);
        field.GetFixedPointPositionFromWorldPositionWithoutClamp(point, out touchPos);
        lastTouchPos = touchPos;
    }

    private void Dispatch(State state)
    {
        var touch = GetRawTouch(touchId);
        isTouchOutsideLimit = false;
        if (touch.phase == TouchPhase.Began)
        {
            firstTouchStarted = true;
            isTouchOutsideLimit = state.Limit is { } limit && !limit.Contains(touch.position);
            // The second click of a double click can only move the camera, because the first one may have closed a window there or cast a spell.
            var isSecondClick = VKUIElementComponentNGUI.IsSecondClick(touch.position);
            Notify(beginTouchLists, state, isSecondClick ? TouchPriority.SwipeSystem : TouchPriority.Highest);
            invalidated |= isSecondClick;
        }
        else if (touch.phase == TouchPhase.Ended && firstTouchStarted)
        {
            firstTouchStarted = false;
            if (state.Limit is { } limit)
            {
                // The next frame without a touch resets the claim and the position.
                if (!limit.Contains(touch.position) || IsClaimed || touchId != 0)
                    return;
                if (state.DisableTouchLimit)
                    EndLimitTouch();
            }
            Notify(endTouchLists, state, TouchPriority.Highest);
        }
        invalidatedCurrentPhase = false;
        if (touch.phase != TouchPhase.Ended && state.TouchCount != 0)
            return;
        ClearPosition();
        invalidated = false;
    }

    private void Notify(Dictionary<int, ClearableList<Action<TouchWrapper>>> lists, State state, TouchPriority first)
    {
        if (IsWaiting || state.IsPaused)
            return;
        // Stops before TouchPriority.Lowest, so its observers would never be notified. At present it has none.
        for (var priority = (int)first; priority < MIN_PRIORITY; priority++)
        {
            if (!lists.TryGetValue(priority, out var list))
                continue;
            // Not a copy: handlers added during the loop are called, too.
            for (var i = 0; i < list.size && !IsClaimed; i++)
                Guard.Run(GetSafeTouchFromId(touchId), list[i]);
        }
    }

    private void ClearPosition() => (fieldTouchPos, touchPos, isFieldTouchInside) = (NoPosition, NoPosition, false);

    private class State
    {
        public TouchSystem[] Instances { get; } = [.. Enumerable.Range(0, MAX_TOUCH_COUNT).Select(static id => new TouchSystem(id))];

        public bool TouchAvailable { get; set; }

        public FieldComponent? FieldComponent { get; set; }

        public TFieldMode FieldMode { get; set; }

        public int TouchCount { get; set; }

        /// <summary>The owners that currently prevent the player from moving the camera.</summary>
        public HashSet<object> Locks { get; } = [];

        public bool IsPaused { get; set; }

        public bool DisableTouchLimit { get; set; }

        /// <summary>The rectangle to which taps are restricted, for example by the tutorial; null for no restriction.</summary>
        public TouchLimit? Limit { get; set; }
    }
}
