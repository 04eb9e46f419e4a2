using System.Numerics;

namespace Tovari.Engine;

/// <summary>The state of a touch: of a finger, or of the mouse with its left button.</summary>
public sealed class InterfaceTouch
{
    private SceneObject? pressed;
    private SceneObject? over;
    private Vector2 origin;
    private double since;

    internal InterfaceTouch(int id, bool isMouse) => (Id, IsMouse) = (id, isMouse);

    /// <summary>
    /// The touch whose handlers are being called; between calls, the last touch that had any. Its <see cref="Over"/> shows whether the finger is
    /// still on the pressed object.
    /// </summary>
    public static InterfaceTouch Current => World.Current.Module<InterfaceTouchDispatcher>().Current;

    /// <inheritdoc cref="InterfaceTouchDispatcher.TouchOf"/>
    public static InterfaceTouch Of(int id) => World.Current.Module<InterfaceTouchDispatcher>().TouchOf(id);

    /// <summary>The finger's id; 0 for the mouse.</summary>
    public int Id { get; }

    public bool IsMouse { get; }

    /// <summary>Pixels from the bottom left of the screen.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The position in the last frame.</summary>
    public Vector2 Last { get; private set; }

    /// <summary>Where the finger was put down, or where <see cref="BeginAnew"/> was called.</summary>
    public Vector2 Start { get; private set; }

    /// <summary>Seconds since <see cref="Start"/> was set.</summary>
    public double Age => Time.RealNow - since;

    /// <summary>
    /// Greatest distance from where the finger was put down, in pixels. The position at its release doesn't count, because the hand may
    /// already be moving away.
    /// </summary>
    public float Farthest { get; private set; }

    /// <summary>Seconds since the finger moved farther than a tap allows.</summary>
    public float AwayFor { get; private set; }

    /// <summary>Whether the finger is down. Still true while handlers are notified of its release.</summary>
    public bool IsDown { get; internal set; }

    /// <summary>Whether the touch was cancelled: dragged objects must return to where they came from.</summary>
    public bool IsCanceled { get; private set; }

    /// <summary>
    /// Whether the finger has moved farther than <see cref="InterfaceTouchDispatcher.TapDistance"/>. From then on it drags lists and similar objects.
    /// </summary>
    public bool IsDrag { get; internal set; }

    /// <summary>
    /// Whether the finger drags something, such as a list. Its release is no click then, even if the pressed object is still under it.
    /// </summary>
    public bool Pulls => IsDrag && Taker != null;

    /// <summary>The object on which the finger was put down, until it is lifted. Null if there was none or it was destroyed.</summary>
    public SceneObject? Pressed
    {
        get => pressed.Exists() ? pressed : null;
        internal set => pressed = value;
    }

    /// <summary>The object that is under the finger now.</summary>
    public SceneObject? Over
    {
        get => over.Exists() ? over : null;
        internal set => over = value;
    }

    /// <summary>The camera that showed the object when the finger was put down.</summary>
    public Camera? Camera { get; internal set; }

    /// <summary>Cancels the touch, even if the finger is lifted in the same frame.</summary>
    public void GiveUp() => IsCanceled = true;

    /// <summary>Restarts the gesture at the current position, such as when another finger was lifted.</summary>
    public void BeginAnew() => (Start, since) = (Position, Time.RealNow);

    internal void Follow(Vector2 position, TouchPhase phase)
    {
        (Last, Position, IsCanceled) = (Position, position, phase == TouchPhase.Canceled);
        if (phase == TouchPhase.Began)
        {
            BeginAnew();
            (origin, Farthest, AwayFor) = (position, 0, 0);
        }
        else if (phase != TouchPhase.Ended)
        {
            Farthest = Math.Max(Farthest, Vector2.Distance(origin, position));
            // The finger may have left the area at any time between the two frames, so count half a frame on average.
            if (Farthest > InterfaceTouchDispatcher.TapDistance * Screen.PixelsPerCentimetre)
                AwayFor += AwayFor > 0 ? Time.UnscaledDelta : Time.UnscaledDelta / 2;
        }
    }

    internal void ForgetGone() => (pressed, over) = (Pressed, Over);

    /// <summary>Returns where the finger points on the object's xy plane, in local coordinates.</summary>
    public Vector2 PlaceOn(Transform it)
    {
        if (!Camera.Exists())
            return Vector2.Zero;
        var (ray, toLocal) = (Camera.ScreenRay(Position), it.WorldToLocal);
        var (origin, direction) = (Vector3.Transform(ray.Origin, toLocal), Vector3.TransformNormal(ray.Direction, toLocal));
        var point = direction.Z == 0 ? origin : origin - direction * (origin.Z / direction.Z);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Whether the last press was on the UI, even if the pressed object was destroyed since.</summary>
    internal bool IsTaken { get; set; }

    /// <summary>The last frame in which the finger was down or just lifted.</summary>
    internal int SeenIn { get; set; }

    internal IDragHandler? Taker { get; set; }
}
