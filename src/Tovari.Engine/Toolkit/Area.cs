using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A rectangle of the UI in the plane of its object: a widget, a panel or a root. Other objects can be anchored to it, and its alpha also fades the
/// areas that it contains.
/// </summary>
public abstract class Area : Component
{
    /// <summary>Incremented when an area is created or destroyed, so that the cached <see cref="ParentArea"/> is updated.</summary>
    private static volatile int changeCount;

    private Area? parentArea;
    private Panel? panel;
    private int cachedTransformVersion = -1;
    private int cachedChangeCount;

    protected Area() => Interlocked.Increment(ref changeCount);

    /// <summary>The bottom left corner in local coordinates.</summary>
    public abstract Vector2 Min { get; }

    /// <summary>The top right corner in local coordinates.</summary>
    public abstract Vector2 Max { get; }

    /// <summary>Opacity from 0 to 1, without that of the parent areas.</summary>
    public abstract float Alpha { get; set; }

    /// <summary>The visible opacity: alpha multiplied by that of all parent areas.</summary>
    public float FinalAlpha => Alpha * ParentAlpha;

    /// <summary>The area that contains this one. It may be on the same object: widgets lie in panels, panels in roots.</summary>
    public Area? ParentArea => UpdateCachedParents().parentArea;

    /// <summary>The panel to which this area belongs, which determines its drawing order and clip. A panel returns itself.</summary>
    public Panel? Panel => UpdateCachedParents().panel;

    public InterfaceRoot? Root => this as InterfaceRoot ?? ParentArea?.Root;

    /// <summary>
    /// The corners in world coordinates. Their order is bottom left, top left, top right, bottom right, as seen in local coordinates.
    /// </summary>
    public Vector3[] WorldCorners
    {
        get
        {
            var corners = new Vector3[4];
            GetWorldCorners(corners);
            return corners;
        }
    }

    public Vector3 WorldCenter
    {
        get
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            GetWorldCorners(corners);
            return (corners[0] + corners[2]) / 2;
        }
    }

    protected float ParentAlpha => ParentArea?.FinalAlpha ?? 1;

    /// <summary>Of several areas on one object, those with a lower rank lie in those with a higher one.</summary>
    private protected abstract int Rank { get; }

    /// <summary>Writes the <see cref="WorldCorners"/> to a span, without allocating an array.</summary>
    public virtual void GetWorldCorners(Span<Vector3> corners)
    {
        var (min, max, toWorld) = (Min, Max, Transform.LocalToWorld);
        corners[0] = Vector3.Transform(new Vector3(min, 0), toWorld);
        corners[1] = Vector3.Transform(new Vector3(min.X, max.Y, 0), toWorld);
        corners[2] = Vector3.Transform(new Vector3(max, 0), toWorld);
        corners[3] = Vector3.Transform(new Vector3(max.X, min.Y, 0), toWorld);
    }

    /// <summary>The rectangle in the local coordinates of the object's parent. Ignores rotation.</summary>
    internal (Vector2 Min, Vector2 Max) RectangleInParent
    {
        get
        {
            var (place, scale) = (Transform.LocalPosition, Transform.LocalScale);
            var (placeXY, scaleXY) = (new Vector2(place.X, place.Y), new Vector2(scale.X, scale.Y));
            return (placeXY + Min * scaleXY, placeXY + Max * scaleXY);
        }
    }

    /// <summary>Moves and resizes a widget or clipped panel so that it fills a rectangle in the local coordinates of the object's parent.</summary>
    public virtual void FitInto(Vector2 min, Vector2 max)
    {
    }

    protected override void OnDestroy() => Interlocked.Increment(ref changeCount);

    /// <summary>Updates the cached fields if any area was created or destroyed, or if the transform has changed, for example its parent.</summary>
    private Area UpdateCachedParents()
    {
        if (cachedTransformVersion == Transform.Version && cachedChangeCount == changeCount)
            return this;
        (cachedTransformVersion, cachedChangeCount) = (Transform.Version, changeCount);
        parentArea = Find(SceneObject, Rank);
        // On parent objects, areas of all ranks contain this one. -1 is lower than any rank.
        for (var at = Transform.Parent; parentArea == null && at != null; at = at.Parent)
            parentArea = Find(at.SceneObject, -1);
        panel = this as Panel ?? parentArea?.Panel;
        return this;
    }

    /// <summary>Returns the innermost area on the object that has a higher rank than the given one.</summary>
    private static Area? Find(SceneObject it, int above)
    {
        Area? found = null;
        for (var i = 0; i < it.Components.Count; i++)
        {
            if (it.Components[i] is Area area && area.Rank > above && area.Exists() && (found == null || area.Rank < found.Rank))
                found = area;
        }
        return found;
    }
}
