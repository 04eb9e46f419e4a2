using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// The part of an object that can be touched: a box in local coordinates. Until a size is set, it has the size of the widget, panel or sprite
/// on the object. Touches pass through a disabled collider.
/// </summary>
public class BoxCollider : Component, IComparable<BoxCollider>
{
    /// <summary>Added on each side to compensate for rounding errors, as a share of the size.</summary>
    private const float SizeTolerance = 0.0001f;

    [TemplateField]
    private Vector3? ownCenter;

    [TemplateField]
    private Vector3? ownSize;

    public Vector3 Center
    {
        get => ownCenter ?? (ownSize == null ? ContentBounds.Center : Vector3.Zero);
        set => ownCenter = value;
    }

    public Vector3 Size
    {
        get => ownSize ?? ContentBounds.Size;
        set => ownSize = value;
    }

    /// <summary>Extra touchable space on each side of the box, as a share of its size.</summary>
    public Vector3 Margin { get; set; }

    /// <summary>The axis-aligned bounding box in world coordinates, without <see cref="Margin"/>.</summary>
    public Bounds Bounds
    {
        get
        {
            var (min, max, toWorld) = (Center - Size / 2, Center + Size / 2, Transform.LocalToWorld);
            var bounds = new Bounds(Vector3.Transform(Center, toWorld), Vector3.Zero);
            for (var i = 0; i < 8; i++)
            {
                var corner = new Vector3((i & 1) == 0 ? min.X : max.X, (i & 2) == 0 ? min.Y : max.Y, (i & 4) == 0 ? min.Z : max.Z);
                bounds.Encapsulate(Vector3.Transform(corner, toWorld));
            }
            return bounds;
        }
    }

    /// <summary>
    /// The collider's position in the drawing order: that of the widget or renderer on its object. If there is none, the lowest position of the
    /// nearest widgets and renderers on child objects.
    /// </summary>
    public DrawKey Key => GetKey(SceneObject) ?? FindLowestKeyBelow(SceneObject) ?? default;

    /// <summary>The bounds of the widget, panel or sprite on the object, in local coordinates.</summary>
    private Bounds ContentBounds
    {
        get
        {
            if (SceneObject.GetComponent<Area>() is { } area)
                return new Bounds(new Vector3((area.Min + area.Max) / 2, 0), new Vector3(area.Max - area.Min, 0));
            return SceneObject.GetComponent<SpriteRenderer>()?.Sprite?.Bounds ?? default;
        }
    }

    /// <summary>Of two colliders that the same camera shows, the one in front is greater: it receives the touch.</summary>
    public int CompareTo(BoxCollider? other)
    {
        if (other == null)
            return 1;
        var order = Key.CompareTo(other.Key);
        return order != 0 ? order : SceneObject.InstanceId.CompareTo(other.SceneObject.InstanceId);
    }

    /// <summary>Finds the point where a ray first meets the box. Flat boxes can be hit, too, and there is no gap between adjacent boxes.</summary>
    public bool TryHit(Ray ray, out Vector3 point)
    {
        point = default;
        var contentBounds = ownSize == null ? ContentBounds : default;
        var (center, halfSize) = (ownCenter ?? contentBounds.Center, Vector3.Abs(ownSize ?? contentBounds.Size) * (new Vector3(0.5f + SizeTolerance) + Margin));
        if (MissesBoundingSphere(ray, center, halfSize))
            return false;
        var toLocal = Transform.WorldToLocal;
        var (origin, direction) = (Vector3.Transform(ray.Origin, toLocal), Vector3.TransformNormal(ray.Direction, toLocal));
        var (min, max) = (center - halfSize, center + halfSize);
        // The distances at which the ray enters and leaves the box, narrowed down axis by axis (slab method).
        var (enter, leave) = (0f, float.MaxValue);
        for (var axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(direction[axis]) < 1e-9f)
            {
                if (origin[axis] < min[axis] || origin[axis] > max[axis])
                    return false;
                continue;
            }
            var (a, b) = ((min[axis] - origin[axis]) / direction[axis], (max[axis] - origin[axis]) / direction[axis]);
            (enter, leave) = (Math.Max(enter, Math.Min(a, b)), Math.Min(leave, Math.Max(a, b)));
        }
        point = ray.Origin + ray.Direction * enter;
        return enter <= leave;
    }

    /// <summary>Returns whether the ray misses even a sphere around the box. A fast test before the exact one.</summary>
    private bool MissesBoundingSphere(Ray ray, Vector3 center, Vector3 halfSize)
    {
        var m = Transform.LocalToWorld;
        // The sum of the half edge lengths in the world, which is at least the distance from the middle to a corner.
        var radius = halfSize.X * new Vector3(m.M11, m.M12, m.M13).Length()
            + halfSize.Y * new Vector3(m.M21, m.M22, m.M23).Length()
            + halfSize.Z * new Vector3(m.M31, m.M32, m.M33).Length();
        var distance = Vector3.Cross(Vector3.Transform(center, m) - ray.Origin, ray.Direction).Length();
        return distance > radius * 1.001f + 0.001f;
    }

    protected override void OnEnable() => World.Module<UserInterface>().Add(this);

    protected override void OnDisable() => World.Module<UserInterface>().Remove(this);

    private static DrawKey? GetKey(SceneObject it) => it.GetComponent<Widget>()?.Key ?? it.GetComponent<Renderer>()?.Key;

    /// <summary>
    /// Returns the lowest key of the nearest widgets and renderers on child objects, so that a row without its own widget stays behind its buttons.
    /// </summary>
    private static DrawKey? FindLowestKeyBelow(SceneObject it)
    {
        DrawKey? lowest = null;
        foreach (var child in it.Transform.Children)
        {
            var found = GetKey(child.SceneObject) ?? FindLowestKeyBelow(child.SceneObject);
            if (found is { } key && (lowest == null || key.CompareTo(lowest.Value) < 0))
                lowest = key;
        }
        return lowest;
    }
}
