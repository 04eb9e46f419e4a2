using System.Numerics;

namespace Tovari.Engine;

public sealed partial class Transform
{
    private readonly List<Transform> children = [];

    public Transform? Parent { get; private set; }

    /// <summary>The children in their order. Destroying a child removes it from the list immediately.</summary>
    public IReadOnlyList<Transform> Children => children;

    public Transform Root => Parent?.Root ?? this;

    /// <summary>The index among the parent's children, or among the roots. After <see cref="Unlink"/>, it stays -1.</summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            if (!siblings.Remove(this))
                return;
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
        }
    }

    /// <summary><see cref="WorldScale"/>, but negative for mirrored axes.</summary>
    private Vector3 SignedWorldScale
    {
        get
        {
            var (m, scale) = (LocalToWorld, WorldScale);
            return new Vector3(
                Vector3.Dot(new Vector3(m.M11, m.M12, m.M13), Right) < 0 ? -scale.X : scale.X,
                Vector3.Dot(new Vector3(m.M21, m.M22, m.M23), Up) < 0 ? -scale.Y : scale.Y,
                Vector3.Dot(new Vector3(m.M31, m.M32, m.M33), Forward) < 0 ? -scale.Z : scale.Z);
        }
    }

    /// <summary>The list for this object and its siblings.</summary>
    private List<Transform> Siblings => Parent?.children ?? SceneObject.World.Roots;

    public bool IsSelfOrDescendantOf(Transform ancestor)
    {
        for (var at = this; at != null; at = at.Parent)
        {
            if (at == ancestor)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Makes this object the last child of another parent, or a root if the parent is null. Does nothing if this object is destroyed or
    /// marked for destruction.
    /// </summary>
    public void SetParent(Transform? parent, Parenting keep = Parenting.KeepWorldTransform)
    {
        if (parent != null && parent.IsSelfOrDescendantOf(this))
            throw new InvalidOperationException($"{parent.Name} can't become the parent of {Name}, because it is the same object or a descendant of {Name}");

        if (Lifetime != Lifetime.Alive)
            return;
        if (parent != Parent)
        {
            var (position, rotation, scale) = (Position, Rotation, SignedWorldScale);
            Siblings.Remove(this);
            Parent = parent;
            Siblings.Add(this);
            InvalidateMatrix();
            if (keep == Parenting.KeepWorldTransform)
            {
                Position = position;
                Rotation = rotation;
                LocalScale = parent == null ? scale : Divide(scale, parent.SignedWorldScale);
            }
        }
        if (keep == Parenting.Reset)
        {
            LocalPosition = Vector3.Zero;
            LocalRotation = Quaternion.Identity;
            LocalScale = Vector3.One;
            if (parent != null)
                SceneObject.Layer = parent.SceneObject.Layer;
        }
        SceneObject.RefreshActivity();
    }

    /// <summary>Adds a new object to its parent's children, or to the roots, without calling hooks.</summary>
    internal void Link(Transform? parent)
    {
        Parent = parent;
        Siblings.Add(this);
        InvalidateMatrix();
    }

    /// <summary>Removes this object from the list of its siblings. <see cref="Parent"/> stays, so that the position can still be read.</summary>
    internal void Unlink() => Siblings.Remove(this);

    private static Vector3 Divide(Vector3 a, Vector3 b)
        => new(b.X == 0 ? 0 : a.X / b.X, b.Y == 0 ? 0 : a.Y / b.Y, b.Z == 0 ? 0 : a.Z / b.Z);
}
