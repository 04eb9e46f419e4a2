using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A list: a visible area that the player moves over larger contents by finger, mouse or wheel. Ignores the time scale. Lengths are in
/// units of <see cref="Frame"/>. Distances are movements of the visible area, which are opposite to those of the finger.
/// </summary>
public abstract partial class Scrollable : Component, IDragHandler, IWheelHandler
{
    private const float LengthTolerance = 0.01f;

    private readonly HandlerList<Scrollable> moved = new();
    private readonly HandlerList<Scrollable> glided = new();
    private readonly HandlerList<Scrollable> arrived = new();
    private readonly HandlerList<Scrollable> stopped = new();
    private readonly HandlerList<Scrollable> touchEnded = new();

    /// <summary>Raised when the list has moved its visible area, except while it is being disabled.</summary>
    public event Action<Scrollable> Moved
    {
        add => moved.Add(value);
        remove => moved.Remove(value);
    }

    /// <summary>
    /// Raised in each frame in which the list moves by momentum, springs back to its edge, or is animated by <see cref="ScrollBy"/> or
    /// <see cref="ScrollByShare"/>.
    /// </summary>
    public event Action<Scrollable> Glided
    {
        add => glided.Add(value);
        remove => glided.Remove(value);
    }

    /// <summary>
    /// Raised when the list has reached the end of a movement by <see cref="ScrollBy"/> or <see cref="ScrollByShare"/>, or has sprung back to its
    /// edge.
    /// </summary>
    public event Action<Scrollable> Arrived
    {
        add => arrived.Add(value);
        remove => arrived.Remove(value);
    }

    /// <summary>Raised when the list comes to rest after a drag, its momentum, <see cref="ScrollBy"/> or <see cref="ScrollByShare"/>.</summary>
    public event Action<Scrollable> Stopped
    {
        add => stopped.Add(value);
        remove => stopped.Remove(value);
    }

    /// <summary>Raised when the last finger is lifted, even after a tap. If a handler starts another movement, it replaces the momentum.</summary>
    public event Action<Scrollable> TouchEnded
    {
        add => touchEnded.Add(value);
        remove => touchEnded.Remove(value);
    }

    /// <summary>Share of the finger's movement that the list follows along each axis; 0 locks the axis.</summary>
    public Vector2 DragScale { get; set; } = Vector2.UnitY;

    /// <summary>Whether the list can be pulled past its edge and springs back. Otherwise it stops at the edge.</summary>
    public bool SpringsBack { get; set; } = true;

    /// <summary>Whether the list has no edges, because its contents repeat.</summary>
    public bool IsEndless { get; set; }

    /// <summary>Whether the list can be dragged even if all contents are visible.</summary>
    public bool AlwaysAcceptsDrags { get; set; }

    /// <summary>Whether the list is dragged or still moving. Stays true while a finger holds a list that was moving.</summary>
    public bool IsScrolling => isDragged || isMoving;

    /// <summary>Whether the list accepts drags and the wheel. By default, only if the contents are larger than the visible area.</summary>
    public bool AcceptsDrags
    {
        get
        {
            if (IsEndless || AlwaysAcceptsDrags)
                return true;
            if (MeasureContents() is not { } contents)
                return false;
            var (min, max) = View;
            var hidden = (contents.Max - contents.Min - (max - min)) * Axes;
            return hidden.X > LengthTolerance || hidden.Y > LengthTolerance;
        }
    }

    /// <summary>The visible area, which may be larger than the contents.</summary>
    public abstract (Vector2 Min, Vector2 Max) View { get; }

    /// <summary>
    /// The scroll position, from 0 at the start to 1 at the end. Only valid if the contents are larger than the visible area. Setting it moves the
    /// list immediately.
    /// </summary>
    public float Position
    {
        get
        {
            var (low, high) = GetScrollRange();
            return IsVertical ? GetShareOfLength(high.Y, high.Y - low.Y) : GetShareOfLength(-low.X, high.X - low.X);
        }
        set
        {
            StopImmediately();
            if (IsEndless)
                return;
            var (low, high) = GetScrollRange();
            MoveBy(IsVertical ? new Vector2(0, high.Y - (high.Y - low.Y) * value) : new Vector2(low.X + (high.X - low.X) * value, 0));
        }
    }

    /// <summary>The share of the contents that is visible at a time, up to 1.</summary>
    public float VisibleShare
    {
        get
        {
            var (min, max) = View;
            if (IsEndless || MeasureContents() is not { } contents)
                return 1;
            var (shown, all) = (max - min, contents.Max - contents.Min);
            return Math.Min(IsVertical ? shown.Y / all.Y : shown.X / all.X, 1);
        }
    }

    /// <summary>The transform in whose local coordinates the contents and the visible area are measured.</summary>
    protected internal abstract Transform Frame { get; }

    protected abstract float UnitsPerPixel { get; }

    /// <summary>Returns the rectangle around the contents; null if there are none.</summary>
    protected abstract (Vector2 Min, Vector2 Max)? MeasureContents();

    /// <summary>Moves the visible area. Unlike <see cref="MoveBy"/>, this method doesn't raise <see cref="Moved"/>.</summary>
    protected abstract void MoveView(Vector2 distance);

    /// <summary>
    /// Returns the list that scrolls the object: the nearest one on or above it, or the target of a <see cref="DragForwarder"/> there, such as a list
    /// with its own camera. Null if there is none.
    /// </summary>
    public static Scrollable? FindFor(SceneObject it)
    {
        for (var at = it.Transform; at != null; at = at.Parent)
        {
            if ((at.SceneObject.GetComponent<Scrollable>() ?? at.SceneObject.GetComponent<DragForwarder>()?.Target) is { } list && list.Exists())
                return list;
        }
        return null;
    }

    /// <summary>
    /// Returns whether a part of the object is in the visible area, or within a margin around it, given as a multiple of the area's size.
    /// </summary>
    public bool Shows(SceneObject it, float margin = 0)
    {
        if (Contents.Measure(it, Frame) is not { } box)
            return false;
        var (min, max) = View;
        var reach = (max - min) * margin;
        return box.Max.X >= min.X - reach.X && box.Min.X <= max.X + reach.X && box.Max.Y >= min.Y - reach.Y && box.Min.Y <= max.Y + reach.Y;
    }

    /// <summary>Scrolls immediately, and no further than necessary, until the object is visible.</summary>
    public void Reveal(SceneObject it)
    {
        if (Contents.Measure(it, Frame) is not { } box)
            return;
        var (min, max) = View;
        // Shows the left and upper end of an object that is larger than the visible area.
        MoveBy(new Vector2(
            box.Min.X < min.X ? box.Min.X - min.X : Math.Clamp(box.Max.X - max.X, 0, Math.Max(box.Min.X - min.X, 0)),
            box.Max.Y > max.Y ? box.Max.Y - max.Y : Math.Clamp(box.Min.Y - min.Y, Math.Min(box.Max.Y - max.Y, 0), 0)) * Axes);
    }

    /// <summary>Moves to the start of the contents immediately and stops there.</summary>
    public void ResetPosition()
    {
        StopImmediately();
        MoveBy(GetDistanceToStart());
    }

    /// <summary>Scrolls to the start of the contents with an animation.</summary>
    public void ScrollToStart() => ScrollBy(GetDistanceToStart());

    /// <summary>Moves to the nearest position inside the edges immediately and stops there.</summary>
    public void MoveInsideEdges()
    {
        StopImmediately();
        MoveBy(GetDistanceToScrollRange());
    }

    protected virtual Vector2 GetDistanceToStart()
    {
        if (MeasureContents() is not { } contents)
            return Vector2.Zero;
        var (min, max) = View;
        return new Vector2(contents.Min.X - min.X, contents.Max.Y - max.Y) * Axes;
    }

    /// <summary>Whether the list scrolls up and down. If it moves along both axes, <see cref="Position"/> and the wheel use this direction.</summary>
    internal bool IsVertical => DragScale.Y != 0;

    /// <summary>1 for each axis along which the list moves, otherwise 0.</summary>
    internal Vector2 Axes => new(DragScale.X == 0 ? 0 : 1, DragScale.Y == 0 ? 0 : 1);

    protected void MoveBy(Vector2 distance)
    {
        if (distance == Vector2.Zero)
            return;
        MoveView(distance);
        moved.Raise(this);
    }

    /// <summary>
    /// Returns the smallest and largest movement after which the list is inside its edges. Small contents may lie anywhere in the visible area.
    /// </summary>
    private (Vector2 Low, Vector2 High) GetScrollRange()
    {
        if (IsEndless)
            return (new Vector2(float.NegativeInfinity), new Vector2(float.PositiveInfinity));
        if (MeasureContents() is not { } contents)
            return default;
        var (min, max) = View;
        var (a, b) = (contents.Min - min, contents.Max - max);
        return (Vector2.Min(a, b), Vector2.Max(a, b));
    }

    private static float GetShareOfLength(float distance, float length) => length > LengthTolerance && float.IsFinite(length) ? Math.Clamp(distance / length, 0, 1) : 0;

    /// <summary>Returns the movement that brings the list back inside its edges; zero if it is inside already.</summary>
    private Vector2 GetDistanceToScrollRange()
    {
        var (low, high) = GetScrollRange();
        return Vector2.Clamp(Vector2.Zero, low, high) * Axes;
    }
}
