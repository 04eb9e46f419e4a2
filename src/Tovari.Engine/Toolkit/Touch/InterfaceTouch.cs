using System.Numerics;

namespace Tovari.Engine;

/// <summary>A finger, or the mouse with its left button, as the interface knows it.</summary>
public sealed class InterfaceTouch
{
    private SceneObject? pressed;
    private SceneObject? over;
    private Vector2 origin;
    private double since;

    internal InterfaceTouch(int id, bool isMouse) => (Id, IsMouse) = (id, isMouse);

    /// <summary>
    /// The touch whose notices are being sent, after them the last one that had any. <see cref="Over"/> tells whether its
    /// finger is still on the object that it pressed.
    /// </summary>
    public static InterfaceTouch Current => World.Current.Module<InterfaceTouches>().Current;

    /// <inheritdoc cref="InterfaceTouches.TouchOf"/>
    public static InterfaceTouch Of(int id) => World.Current.Module<InterfaceTouches>().TouchOf(id);

    /// <summary>The mouse is 0.</summary>
    public int Id { get; }

    public bool IsMouse { get; }

    /// <summary>Pixels from the bottom left of the screen.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Where it was in the last frame.</summary>
    public Vector2 Last { get; private set; }

    /// <summary>Where the finger was put down, or went on with something else.</summary>
    public Vector2 Start { get; private set; }

    /// <summary>Seconds since then.</summary>
    public double Age => Time.RealNow - since;

    /// <summary>How far it has been from where it was put down. Where it is lifted doesn't count: the hand may be on its way already.</summary>
    public float Farthest { get; private set; }

    /// <summary>Seconds since it left that place.</summary>
    public float AwayFor { get; private set; }

    /// <summary>Until the finger is lifted and all have been told.</summary>
    public bool IsDown { get; internal set; }

    /// <summary>Whether it was called off: what it pulled belongs where it came from.</summary>
    public bool IsGivenUp { get; private set; }

    /// <summary>Whether it has come farther than <see cref="InterfaceTouches.TapDistance"/>: from there on lists and the like follow it.</summary>
    public bool IsDrag { get; internal set; }

    /// <summary>
    /// Whether something follows the finger, such as a list: then lifting it is no click, though the object that it pressed
    /// may still be under it.
    /// </summary>
    public bool Pulls => IsDrag && Taker != null;

    /// <summary>The object on which the finger was put down, until it is lifted; null on none or a destroyed one.</summary>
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

    /// <summary>The camera through which the finger was put on the object.</summary>
    public Camera? Camera { get; internal set; }

    /// <summary>Calls it off also where the finger lifts in this very frame.</summary>
    public void GiveUp() => IsGivenUp = true;

    /// <summary>For a finger that goes on with something else, because another one has left it.</summary>
    public void BeginAnew() => (Start, since) = (Position, Time.RealNow);

    internal void Follow(Vector2 position, TouchPhase phase)
    {
        (Last, Position, IsGivenUp) = (Position, position, phase == TouchPhase.Canceled);
        if (phase == TouchPhase.Began)
        {
            BeginAnew();
            (origin, Farthest, AwayFor) = (position, 0, 0);
        }
        else if (phase != TouchPhase.Ended)
        {
            Farthest = Math.Max(Farthest, Vector2.Distance(origin, position));
            // It may have left at any time between the last frame and the first that sees it away.
            if (Farthest > InterfaceTouches.TapDistance * Screen.PixelsPerCentimetre)
                AwayFor += AwayFor > 0 ? Time.UnscaledDelta : Time.UnscaledDelta / 2;
        }
    }

    internal void ForgetGone() => (pressed, over) = (Pressed, Over);

    /// <summary>Where the finger points in the frame of an object, on its plane of x and y.</summary>
    public Vector2 PlaceOn(Transform it)
    {
        if (!Camera.Exists())
            return Vector2.Zero;
        var (ray, toLocal) = (Camera.ScreenRay(Position), it.WorldToLocal);
        var (origin, direction) = (Vector3.Transform(ray.Origin, toLocal), Vector3.TransformNormal(ray.Direction, toLocal));
        var point = direction.Z == 0 ? origin : origin - direction * (origin.Z / direction.Z);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Whether the interface took the last press, even if the object is gone by now.</summary>
    internal bool IsTaken { get; set; }

    /// <summary>The last frame in which the finger was down or just lifted.</summary>
    internal int SeenIn { get; set; }

    internal IDragTaker? Taker { get; set; }
}
