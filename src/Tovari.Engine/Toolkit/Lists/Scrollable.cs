using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A visible area that the player pulls over contents larger than it, by finger, by mouse or with the wheel. It takes no
/// notice of the time scale. All measures are units of its own frame, and a way is that of the area over the contents.
/// </summary>
public abstract partial class Scrollable : Component, IDragTaker, IWheelTaker
{
    private const float SameLength = 0.01f;

    private readonly HandlerList<Scrollable> moved = new();
    private readonly HandlerList<Scrollable> glided = new();
    private readonly HandlerList<Scrollable> arrived = new();
    private readonly HandlerList<Scrollable> stopped = new();
    private readonly HandlerList<Scrollable> letGo = new();

    /// <summary>Raised whenever the area has moved, whatever moved it.</summary>
    public event Action<Scrollable> Moved
    {
        add => moved.Add(value);
        remove => moved.Remove(value);
    }

    /// <summary>Raised in each frame in which it moves by itself: by momentum, by the wheel or to where it was sent.</summary>
    public event Action<Scrollable> Glided
    {
        add => glided.Add(value);
        remove => glided.Remove(value);
    }

    /// <summary>Raised when it has sprung back to the edge, or to where it was sent.</summary>
    public event Action<Scrollable> Arrived
    {
        add => arrived.Add(value);
        remove => arrived.Remove(value);
    }

    /// <summary>Raised when it comes to rest after any movement.</summary>
    public event Action<Scrollable> Stopped
    {
        add => stopped.Add(value);
        remove => stopped.Remove(value);
    }

    /// <summary>
    /// Raised when the last finger leaves it, after a tap too. A handler that sends it somewhere takes the place of the
    /// momentum.
    /// </summary>
    public event Action<Scrollable> LetGo
    {
        add => letGo.Add(value);
        remove => letGo.Remove(value);
    }

    /// <summary>How far it follows the finger along each axis; 0 holds that axis still.</summary>
    public Vector2 DragScale { get; set; } = Vector2.UnitY;

    /// <summary>It can be pulled past the edge and springs back. Otherwise it stops there.</summary>
    public bool Springs { get; set; } = true;

    /// <summary>Goes on without an edge, for strips whose contents come round again.</summary>
    public bool IsEndless { get; set; }

    /// <summary>Can be pulled although all contents show.</summary>
    public bool DragsAlways { get; set; }

    /// <summary>Whether a finger pulls it or it is still on its way.</summary>
    public bool IsScrolling => isPulled || isAwake;

    /// <summary>Whether there is more than shows, so that a finger on it may be meant for the list.</summary>
    public bool TakesDrags
    {
        get
        {
            if (IsEndless || DragsAlways)
                return true;
            if (MeasureContents() is not { } contents)
                return false;
            var (min, max) = View;
            var hidden = (contents.Max - contents.Min - (max - min)) * Axes;
            return hidden.X > SameLength || hidden.Y > SameLength;
        }
    }

    /// <summary>The part of the contents that shows.</summary>
    public abstract (Vector2 Min, Vector2 Max) View { get; }

    /// <summary>
    /// How far it is from the start, 0, to the end, 1, along the axis on which it moves. Setting it moves it at once.
    /// </summary>
    public float Position
    {
        get
        {
            var (low, high) = Room();
            return IsUpright ? Share(high.Y, high.Y - low.Y) : Share(-low.X, high.X - low.X);
        }
        set
        {
            Rest();
            if (IsEndless)
                return;
            var (low, high) = Room();
            MoveBy(IsUpright ? new Vector2(0, high.Y - (high.Y - low.Y) * value) : new Vector2(low.X + (high.X - low.X) * value, 0));
        }
    }

    /// <summary>How much of the contents shows at a time, up to 1.</summary>
    public float ShownShare
    {
        get
        {
            var (min, max) = View;
            if (IsEndless || MeasureContents() is not { } contents)
                return 1;
            var (shown, all) = (max - min, contents.Max - contents.Min);
            return Math.Min(IsUpright ? shown.Y / all.Y : shown.X / all.X, 1);
        }
    }

    /// <summary>The frame in which the contents and the area are measured.</summary>
    protected internal abstract Transform Frame { get; }

    protected abstract float UnitsPerPixel { get; }

    /// <summary>Null without contents.</summary>
    protected abstract (Vector2 Min, Vector2 Max)? MeasureContents();

    protected abstract void Shift(Vector2 way);

    /// <summary>
    /// The list that moves the object: the nearest above it, or one with its own camera to which the contents hand their
    /// drags. Null while there is none.
    /// </summary>
    public static Scrollable? Of(SceneObject it)
    {
        for (var at = it.Transform; at != null; at = at.Parent)
        {
            if ((at.SceneObject.GetComponent<Scrollable>() ?? at.SceneObject.GetComponent<DragForwarder>()?.Target) is { } list && list.Exists())
                return list;
        }
        return null;
    }

    /// <summary>Whether the object shows in the area, or not further away from it than that many times its size.</summary>
    public bool Shows(SceneObject it, float margin = 0)
    {
        if (Contents.Measure(it, Frame) is not { } box)
            return false;
        var (min, max) = View;
        var reach = (max - min) * margin;
        return box.Max.X >= min.X - reach.X && box.Min.X <= max.X + reach.X && box.Max.Y >= min.Y - reach.Y && box.Min.Y <= max.Y + reach.Y;
    }

    /// <summary>Moves at once, and no further than it must, so that the object shows.</summary>
    public void Reveal(SceneObject it)
    {
        if (Contents.Measure(it, Frame) is not { } box)
            return;
        var (min, max) = View;
        // What is larger than the area shows its start: the left and the upper end.
        MoveBy(new Vector2(
            box.Min.X < min.X ? box.Min.X - min.X : Math.Clamp(box.Max.X - max.X, 0, Math.Max(box.Min.X - min.X, 0)),
            box.Max.Y > max.Y ? box.Max.Y - max.Y : Math.Clamp(box.Min.Y - min.Y, Math.Min(box.Max.Y - max.Y, 0), 0)) * Axes);
    }

    /// <summary>Shows the start of the contents at once and rests there.</summary>
    public void ResetPosition()
    {
        Rest();
        MoveBy(WayToStart());
    }

    /// <summary>Goes back to the nearest place inside the edges at once and rests there.</summary>
    public void PullInside()
    {
        Rest();
        MoveBy(WayInside());
    }

    protected virtual Vector2 WayToStart()
    {
        if (MeasureContents() is not { } contents)
            return Vector2.Zero;
        var (min, max) = View;
        return new Vector2(contents.Min.X - min.X, contents.Max.Y - max.Y) * Axes;
    }

    /// <summary>Whether the wheel, and whoever asks for one way only, mean up and down.</summary>
    internal bool IsUpright => DragScale.Y != 0;

    /// <summary>1 for each axis along which it moves.</summary>
    internal Vector2 Axes => new(DragScale.X == 0 ? 0 : 1, DragScale.Y == 0 ? 0 : 1);

    protected void MoveBy(Vector2 way)
    {
        if (way == Vector2.Zero)
            return;
        Shift(way);
        moved.Raise(this);
    }

    /// <summary>
    /// The ways that lead to the outermost places inside the edges. Contents smaller than the area may lie anywhere in it.
    /// </summary>
    private (Vector2 Low, Vector2 High) Room()
    {
        if (IsEndless)
            return (new Vector2(float.NegativeInfinity), new Vector2(float.PositiveInfinity));
        if (MeasureContents() is not { } contents)
            return default;
        var (min, max) = View;
        var (a, b) = (contents.Min - min, contents.Max - max);
        return (Vector2.Min(a, b), Vector2.Max(a, b));
    }

    private static float Share(float way, float all) => all > SameLength && float.IsFinite(all) ? Math.Clamp(way / all, 0, 1) : 0;

    private Vector2 WayInside()
    {
        var (low, high) = Room();
        return Vector2.Clamp(Vector2.Zero, low, high) * Axes;
    }
}
