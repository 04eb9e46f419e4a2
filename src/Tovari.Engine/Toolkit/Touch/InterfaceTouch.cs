using System.Numerics;

namespace Tovari.Engine;

/// <summary>The state of a finger or a mouse button. The UI itself ignores all buttons but the left one.</summary>
public sealed class InterfaceTouch
{
    private SceneObject? pressed;
    private SceneObject? objectUnderFinger;
    private Vector2 pressPosition;
    private double startTime;

    internal InterfaceTouch(int id, bool isMouse) => (Id, IsMouse) = (id, isMouse);

    /// <summary>
    /// The touch that is being processed or was processed last. When the mouse enters or leaves an object, this counts as a touch, too.
    /// </summary>
    public static InterfaceTouch Current => World.Current.Module<InterfaceTouchDispatcher>().Current;

    /// <inheritdoc cref="InterfaceTouchDispatcher.GetTouch"/>
    public static InterfaceTouch Get(int id) => World.Current.Module<InterfaceTouchDispatcher>().GetTouch(id);

    /// <summary>The id of the finger or the number of the mouse button.</summary>
    public int Id { get; }

    /// <summary>Whether this is the mouse, with or without its left button pressed. False for fingers and other mouse buttons.</summary>
    public bool IsMouse { get; }

    /// <summary>Pixels from the bottom left of the screen.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The position in the previous frame of the touch. Undefined in its first frame.</summary>
    public Vector2 PreviousPosition { get; private set; }

    /// <summary>Where the finger was put down, or where it was when <see cref="RestartGesture"/> was last called.</summary>
    public Vector2 Start { get; private set; }

    /// <summary>Seconds since <see cref="Start"/> was set.</summary>
    public double Age => Time.RealNow - startTime;

    /// <summary>
    /// Greatest distance from where the finger was put down, in pixels. The position at its release doesn't count, because the hand may
    /// already be moving away.
    /// </summary>
    public float MaxDistance { get; private set; }

    /// <summary>
    /// Seconds that the touch has lasted since the finger moved farther than <see cref="InterfaceTouchDispatcher.TapDistance"/>. Excludes the frame
    /// in which the finger is lifted.
    /// </summary>
    public float SecondsSinceLeavingTapArea { get; private set; }

    /// <summary>Whether the finger or the left mouse button is down. Still true while handlers are notified of its release.</summary>
    public bool IsDown { get; internal set; }

    /// <summary>Whether the touch was cancelled: dragged objects must return to where they came from.</summary>
    public bool IsCanceled { get; private set; }

    /// <summary>
    /// Whether the finger has moved farther than <see cref="InterfaceTouchDispatcher.TapDistance"/>. From then on it drags lists and similar objects.
    /// </summary>
    public bool IsDrag { get; internal set; }

    /// <summary>
    /// Whether the finger drags something, such as a list. Its release then doesn't call <see cref="IClickHandler"/>, even over the pressed object.
    /// </summary>
    public bool DragsObject => IsDrag && DragHandler != null;

    /// <summary>
    /// The object on which the finger was put down. Null if there was none, if the object was destroyed, and after the finger was lifted.
    /// </summary>
    public SceneObject? Pressed
    {
        get => pressed.Exists() ? pressed : null;
        internal set => pressed = value;
    }

    /// <summary>The object under the finger or mouse, or where the finger was lifted; null if there is none.</summary>
    public SceneObject? ObjectUnderFinger
    {
        get => objectUnderFinger.Exists() ? objectUnderFinger : null;
        internal set => objectUnderFinger = value;
    }

    /// <summary>The camera that showed the pressed object when the finger was put down; null if no object was pressed.</summary>
    public Camera? Camera { get; internal set; }

    /// <summary>
    /// Marks the touch as cancelled. Needed if the finger was lifted in this frame, because <see cref="InputDevices.CancelTouches"/> can't cancel it
    /// any more.
    /// </summary>
    public void Cancel() => IsCanceled = true;

    /// <summary>Sets <see cref="Start"/> to the current position and <see cref="Age"/> to 0, for example when another finger was lifted.</summary>
    public void RestartGesture() => (Start, startTime) = (Position, Time.RealNow);

    internal void Update(Vector2 position, TouchPhase phase)
    {
        (PreviousPosition, Position, IsCanceled) = (Position, position, phase == TouchPhase.Canceled);
        if (phase == TouchPhase.Began)
        {
            RestartGesture();
            (pressPosition, MaxDistance, SecondsSinceLeavingTapArea) = (position, 0, 0);
        }
        else if (phase != TouchPhase.Ended)
        {
            MaxDistance = Math.Max(MaxDistance, Vector2.Distance(pressPosition, position));
            // The finger may have left the tap area at any time since the last frame, so only half of this frame is counted.
            if (MaxDistance > InterfaceTouchDispatcher.TapDistance * Screen.PixelsPerCentimetre)
                SecondsSinceLeavingTapArea += SecondsSinceLeavingTapArea > 0 ? Time.RealDelta : Time.RealDelta / 2;
        }
    }

    internal void RemoveDestroyedObjects() => (pressed, objectUnderFinger) = (Pressed, ObjectUnderFinger);

    /// <summary>Returns where the finger points on the object's xy plane, in local coordinates; 0,0 without a <see cref="Camera"/>.</summary>
    public Vector2 GetPositionOn(Transform it)
    {
        if (!Camera.Exists())
            return Vector2.Zero;
        var (ray, toLocal) = (Camera.GetScreenRay(Position), it.WorldToLocal);
        var (origin, direction) = (Vector3.Transform(ray.Origin, toLocal), Vector3.TransformNormal(ray.Direction, toLocal));
        var point = direction.Z == 0 ? origin : origin - direction * (origin.Z / direction.Z);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Whether the last press was on the UI, even if the pressed object was destroyed since.</summary>
    internal bool StartedOnInterface { get; set; }

    /// <summary>The last frame in which the finger was down or just lifted.</summary>
    internal int LastActiveFrame { get; set; }

    internal IDragHandler? DragHandler { get; set; }
}
