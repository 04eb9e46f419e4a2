using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A rectangle of the interface in its object's own plane: a widget, a panel or a root. Others are anchored to it, and
/// its alpha fades all areas below it.
/// </summary>
public abstract class Area : Component
{
    /// <summary>Rises with every new or lost area, for then another one may be the nearest above.</summary>
    private static volatile int changes;

    private Area? above;
    private Panel? panel;
    private int linkedPlace = -1;
    private int linkedChanges;

    protected Area() => Interlocked.Increment(ref changes);

    /// <summary>The bottom left corner in the object's own frame.</summary>
    public abstract Vector2 Min { get; }

    /// <summary>The top right corner in the object's own frame.</summary>
    public abstract Vector2 Max { get; }

    /// <summary>0 to 1, before the areas above take their share.</summary>
    public abstract float Alpha { get; set; }

    /// <summary>Alpha as it shows, with that of all areas above.</summary>
    public float FinalAlpha => Alpha * AlphaAbove;

    /// <summary>The nearest area above, which may stand on the same object: widgets lie in panels, panels in roots.</summary>
    public Area? Above => Linked().above;

    /// <summary>The panel that draws this area; a panel is its own.</summary>
    public Panel? Panel => Linked().panel;

    public InterfaceRoot? Root => this as InterfaceRoot ?? Above?.Root;

    /// <summary>Bottom left, top left, top right, bottom right, as seen along the object's own axes.</summary>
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

    protected float AlphaAbove => Above?.FinalAlpha ?? 1;

    /// <summary>Which kind lies in which, when they stand on one object: the lower in the higher.</summary>
    private protected abstract int Rank { get; }

    /// <summary>Fills in the <see cref="WorldCorners"/> without making an array.</summary>
    public virtual void GetWorldCorners(Span<Vector3> corners)
    {
        var (min, max, toWorld) = (Min, Max, Transform.LocalToWorld);
        corners[0] = Vector3.Transform(new Vector3(min, 0), toWorld);
        corners[1] = Vector3.Transform(new Vector3(min.X, max.Y, 0), toWorld);
        corners[2] = Vector3.Transform(new Vector3(max, 0), toWorld);
        corners[3] = Vector3.Transform(new Vector3(max.X, min.Y, 0), toWorld);
    }

    /// <summary>The rectangle in the frame of the object's parent; a turned object counts as upright.</summary>
    internal (Vector2 Min, Vector2 Max) RectangleInParent
    {
        get
        {
            var (place, scale) = (Transform.LocalPosition, Transform.LocalScale);
            var (at, by) = (new Vector2(place.X, place.Y), new Vector2(scale.X, scale.Y));
            return (at + Min * by, at + Max * by);
        }
    }

    /// <summary>Moves and resizes the area so that it fills a rectangle in the frame of its parent.</summary>
    public virtual void FitInto(Vector2 min, Vector2 max)
    {
    }

    protected override void OnDestroy() => Interlocked.Increment(ref changes);

    /// <summary>Finds out what lies above. A new parent is seen by the place, whose version rises with it.</summary>
    private Area Linked()
    {
        if (linkedPlace == Transform.Version && linkedChanges == changes)
            return this;
        (linkedPlace, linkedChanges) = (Transform.Version, changes);
        above = Find(SceneObject, Rank);
        for (var at = Transform.Parent; above == null && at != null; at = at.Parent)
            above = Find(at.SceneObject, -1);
        panel = this as Panel ?? above?.Panel;
        return this;
    }

    /// <summary>The innermost area of an object that is of a higher rank than the given one.</summary>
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
