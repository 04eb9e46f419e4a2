using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Ties its object to an area. It works through <see cref="Place"/>, which counts at once, and by itself at the end of
/// frames, those above and their targets first.
/// </summary>
public abstract class Anchoring : Component
{
    private int placedIn;
    private bool isDue = true;
    private Vector2 screen;

    /// <summary>What it is tied to: an area, or the place of any other object. Null takes the nearest area above.</summary>
    public Transform? Target { get; set; }

    /// <summary>Ties it to the whole screen, wherever in the interface it stands.</summary>
    public bool ToScreen { get; set; }

    public AnchorTiming Timing { get; set; }

    /// <summary>Takes the place now.</summary>
    public abstract void Place();

    /// <summary>
    /// Places what would take its place at the end of this frame, on the object and below it, for whoever measures it now.
    /// </summary>
    internal static void PlaceDue(SceneObject top)
    {
        var anchors = ListPool<Anchoring>.Take();
        top.GetComponentsInChildren(anchors);
        foreach (var anchor in anchors)
        {
            if (anchor.IsRunning && (anchor.isDue || anchor.Timing == AnchorTiming.EveryFrame))
                Guard.Run(anchor, static a => a.Place());
        }
        ListPool<Anchoring>.Give(anchors);
    }

    protected override void OnEnable()
    {
        World.Module<Interface>().Add(this);
        if (!isDue && Timing == AnchorTiming.Once)
            return;
        // What it is tied to may get its own place only later in this frame.
        isDue = true;
        Place();
    }

    protected override void OnDisable() => World.Module<Interface>().Remove(this);

    internal void PlaceInFrame(int frame, Vector2 screenNow)
    {
        if (placedIn == frame || !TakeTurn(screenNow))
            return;
        placedIn = frame;
        FindAbove(Transform.Parent)?.PlaceInFrame(frame, screenNow);
        PlaceTargets(frame, screenNow);
        Guard.Run(this, static a => a.Place());
    }

    /// <summary>Lets what this is tied to take its own place first; that may hang on something further up.</summary>
    private protected virtual void PlaceTargets(int frame, Vector2 screenNow) => FindAbove(Target)?.PlaceInFrame(frame, screenNow);

    /// <summary>The target's rectangle in the frame of the anchored object's parent; false when there is nothing to be tied to.</summary>
    protected bool TryMeasure(Transform? target, out Vector2 min, out Vector2 max)
    {
        (min, max) = (default, default);
        target ??= Target;
        var area = target == null ? AreaAbove() : target.SceneObject.GetComponent<Area>();
        Span<Vector3> corners = stackalloc Vector3[4];
        if (area != null)
            area.GetWorldCorners(corners);
        else if (target.Exists())
            corners.Fill(target.Position);
        else
            return false;

        (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        var toParent = Matrix4x4.Identity;
        if (Transform.Parent != null && !Matrix4x4.Invert(Transform.Parent.LocalToWorld, out toParent))
        {
            // A window that opens from nothing has no inside yet.
            isDue = true;
            return false;
        }
        foreach (var corner in corners)
        {
            var point = Vector3.Transform(corner, toParent);
            min = Vector2.Min(min, new Vector2(point.X, point.Y));
            max = Vector2.Max(max, new Vector2(point.X, point.Y));
        }
        return true;
    }

    private bool TakeTurn(Vector2 now)
    {
        var due = isDue || Timing == AnchorTiming.EveryFrame || Timing == AnchorTiming.WhenEnabled && screen != now;
        (isDue, screen) = (false, now);
        return due;
    }

    private Area? AreaAbove()
    {
        var parent = Transform.Parent?.SceneObject;
        return ToScreen ? parent?.GetComponentInParent<InterfaceRoot>(includeInactive: true) : parent?.GetComponentInParent<Area>(includeInactive: true);
    }

    /// <summary>The nearest one on that object or above it.</summary>
    private protected static Anchoring? FindAbove(Transform? from)
    {
        for (var at = from; at != null; at = at.Parent)
        {
            if (at.SceneObject.GetComponent<Anchoring>() is { } found)
                return found;
        }
        return null;
    }
}
