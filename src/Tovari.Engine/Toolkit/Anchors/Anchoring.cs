using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Positions its object relative to a target: immediately in <see cref="Place"/>, and automatically before a frame is drawn, see
/// <see cref="Timing"/>. In the second case, the anchors of parents and targets are applied first.
/// </summary>
public abstract class Anchoring : Component
{
    private int lastPlacedFrame;

    /// <summary>Whether the object must be positioned before the next frame is drawn, even if <see cref="Timing"/> doesn't require it.</summary>
    private bool isDue = true;

    private Vector2 lastScreenSize;

    /// <summary>The target object. Null for the nearest parent with an area, or for the screen if <see cref="ToScreen"/> is set.</summary>
    public Transform? Target { get; set; }

    /// <summary>If <see cref="Target"/> is null: whether the target is the whole screen instead of the nearest parent with an area.</summary>
    public bool ToScreen { get; set; }

    public AnchorTiming Timing { get; set; }

    /// <summary>Positions the object immediately.</summary>
    public abstract void Place();

    /// <summary>
    /// Immediately applies anchors on the object and below it that are due before the next frame is drawn, so that the caller can measure the object.
    /// </summary>
    internal static void PlaceDueAnchors(SceneObject top)
    {
        var anchors = ListPool<Anchoring>.Rent();
        top.GetComponentsInChildren(anchors);
        foreach (var anchor in anchors)
        {
            if (anchor.IsEnabledInScene && (anchor.isDue || anchor.Timing == AnchorTiming.EveryFrame))
                Guard.Run(anchor, static a => a.Place());
        }
        ListPool<Anchoring>.Return(anchors);
    }

    protected override void OnEnable()
    {
        World.Module<UserInterface>().Add(this);
        if (!isDue && Timing == AnchorTiming.Once)
            return;
        // Placed again before this frame is drawn, because the target may still move until then.
        isDue = true;
        Place();
    }

    protected override void OnDisable() => World.Module<UserInterface>().Remove(this);

    internal void PlaceIfDue(int frame, Vector2 screenSize)
    {
        if (lastPlacedFrame == frame || !CheckAndResetDue(screenSize))
            return;
        lastPlacedFrame = frame;
        FindNearestAnchoring(Transform.Parent)?.PlaceIfDue(frame, screenSize);
        PlaceTargets(frame, screenSize);
        Guard.Run(this, static a => a.Place());
    }

    /// <summary>Applies the nearest anchor on the target or its parents, if it is due, because the target's position depends on it.</summary>
    private protected virtual void PlaceTargets(int frame, Vector2 screenSize) => FindNearestAnchoring(Target)?.PlaceIfDue(frame, screenSize);

    /// <summary>
    /// Measures the rectangle of <paramref name="target"/>, or of <see cref="Target"/> if that is null, in the local coordinates of this object's
    /// parent. Returns false if that isn't possible now.
    /// </summary>
    protected bool TryMeasureTarget(Transform? target, out Vector2 min, out Vector2 max)
    {
        (min, max) = (default, default);
        target ??= Target;
        var area = target == null ? FindAreaAbove() : target.SceneObject.GetComponent<Area>();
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
            // The parent is scaled to 0, such as a part of a window that is just opening. Keep the anchor due, so that it is applied later.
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

    private bool CheckAndResetDue(Vector2 screenSize)
    {
        var due = isDue || Timing == AnchorTiming.EveryFrame || Timing == AnchorTiming.WhenEnabled && lastScreenSize != screenSize;
        (isDue, lastScreenSize) = (false, screenSize);
        return due;
    }

    private Area? FindAreaAbove()
    {
        var parent = Transform.Parent?.SceneObject;
        return ToScreen ? parent?.GetComponentInParent<InterfaceRoot>(includeInactive: true) : parent?.GetComponentInParent<Area>(includeInactive: true);
    }

    /// <summary>Returns the nearest anchor on the object or its parents.</summary>
    private protected static Anchoring? FindNearestAnchoring(Transform? from)
    {
        for (var at = from; at != null; at = at.Parent)
        {
            if (at.SceneObject.GetComponent<Anchoring>() is { } found)
                return found;
        }
        return null;
    }
}
