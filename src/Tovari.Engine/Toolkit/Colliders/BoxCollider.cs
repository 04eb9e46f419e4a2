using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// The part of an object that can be touched: a box in its own frame. Until a size is set it is as large as the widget
/// or sprite on the object, and follows it. A disabled collider is passed through.
/// </summary>
public class BoxCollider : Component, IComparable<BoxCollider>
{
    [TemplateField]
    private Vector3? ownCenter;

    [TemplateField]
    private Vector3? ownSize;

    public Vector3 Center
    {
        get => ownCenter ?? (ownSize == null ? Looks.Center : Vector3.Zero);
        set => ownCenter = value;
    }

    public Vector3 Size
    {
        get => ownSize ?? Looks.Size;
        set => ownSize = value;
    }

    /// <summary>The box around the collider along the world's axes.</summary>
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
    /// The collider's place in the order of drawing: that of the widget or renderer on its object, else of the lowest one
    /// below.
    /// </summary>
    public DrawKey Key => KeyOf(SceneObject) ?? LowestKeyBelow(SceneObject) ?? default;

    /// <summary>The box that the object's looks take in its own frame.</summary>
    private Bounds Looks
    {
        get
        {
            if (SceneObject.GetComponent<Widget>() is { } widget)
                return new Bounds(new Vector3((widget.Min + widget.Max) / 2, 0), new Vector3(widget.Size, 0));
            return SceneObject.GetComponent<SpriteRenderer>()?.Sprite?.Bounds ?? default;
        }
    }

    /// <summary>Greater than another one that lies behind it: what is drawn in front is touched first.</summary>
    public int CompareTo(BoxCollider? other)
    {
        if (other == null)
            return 1;
        var order = Key.CompareTo(other.Key);
        return order != 0 ? order : SceneObject.InstanceId.CompareTo(other.SceneObject.InstanceId);
    }

    /// <summary>Goes back to the size of the object's looks.</summary>
    public void FollowLooks() => ownCenter = ownSize = null;

    /// <summary>Where a ray meets the box first. Flat boxes can be hit too.</summary>
    public bool TryHit(Ray ray, out Vector3 point)
    {
        var toLocal = Transform.WorldToLocal;
        var (origin, direction) = (Vector3.Transform(ray.Origin, toLocal), Vector3.TransformNormal(ray.Direction, toLocal));
        var (min, max) = (Center - Vector3.Abs(Size) / 2, Center + Vector3.Abs(Size) / 2);
        var (enter, leave) = (0f, float.MaxValue);
        for (var axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(direction[axis]) < 1e-9f)
            {
                if (origin[axis] < min[axis] || origin[axis] > max[axis])
                    leave = -1;
                continue;
            }
            var (a, b) = ((min[axis] - origin[axis]) / direction[axis], (max[axis] - origin[axis]) / direction[axis]);
            (enter, leave) = (Math.Max(enter, Math.Min(a, b)), Math.Min(leave, Math.Max(a, b)));
        }
        point = ray.Origin + ray.Direction * enter;
        return enter <= leave;
    }

    protected override void OnEnable() => World.Module<Interface>().Add(this);

    protected override void OnDisable() => World.Module<Interface>().Remove(this);

    private static DrawKey? KeyOf(SceneObject it) => it.GetComponent<Widget>()?.Key ?? it.GetComponent<Renderer>()?.Key;

    /// <summary>The lowest, so that a row without looks of its own stays behind the buttons in it.</summary>
    private static DrawKey? LowestKeyBelow(SceneObject it)
    {
        DrawKey? lowest = null;
        foreach (var child in it.Transform.Children)
        {
            var found = KeyOf(child.SceneObject) ?? LowestKeyBelow(child.SceneObject);
            if (found is { } key && (lowest == null || key.CompareTo(lowest.Value) < 0))
                lowest = key;
        }
        return lowest;
    }
}
