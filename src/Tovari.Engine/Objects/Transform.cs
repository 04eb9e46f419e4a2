using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Position, rotation and scale of a scene object, and its place in the scene tree. The world is left-handed: x points right, y up and
/// z away from the viewer. Values in world space are updated when they are read, not when the object moves.
/// </summary>
public sealed partial class Transform : Component
{
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 localToWorld = Matrix4x4.Identity;

    // The outdated parts of the matrix: after a move only its last row, after a rotation or a change of scale its axes as well.
    private bool isPositionOutdated = true;
    private bool areAxesOutdated = true;

    /// <summary>
    /// Increases whenever the object's position, rotation or scale in the world, or its layer, changes. Values that are computed from these can be
    /// cached as long as the version stays the same.
    /// </summary>
    public int Version { get; private set; }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value)
                return;
            localPosition = value;
            InvalidatePosition();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (localRotation == value)
                return;
            localRotation = value;
            InvalidateMatrix();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value)
                return;
            localScale = value;
            InvalidateMatrix();
        }
    }

    /// <summary>Degrees about x, y and z, applied in the order z, x, y.</summary>
    public Vector3 LocalEulerAngles
    {
        get => Rotations.ToEuler(localRotation);
        set => LocalRotation = Rotations.FromEuler(value);
    }

    public Matrix4x4 LocalToWorld => LocalToWorldRef;

    /// <summary>The inverse of <see cref="LocalToWorld"/>, or the identity if a scale of 0 makes the inverse impossible.</summary>
    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : Matrix4x4.Identity;

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent == null ? value : Parent.WorldToLocalPoint(value);
    }

    public Quaternion Rotation
    {
        get => Parent == null ? localRotation : Parent.Rotation * localRotation;
        set => LocalRotation = Parent == null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    /// <summary>The scale in the world along the object's own axes, never negative.</summary>
    public Vector3 WorldScale
    {
        get
        {
            var m = LocalToWorld;
            return new Vector3(
                new Vector3(m.M11, m.M12, m.M13).Length(),
                new Vector3(m.M21, m.M22, m.M23).Length(),
                new Vector3(m.M31, m.M32, m.M33).Length());
        }
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 LocalToWorldPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 WorldToLocalPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Points the z axis to the target, with y up. Does nothing if the target is at the object's own position.</summary>
    public void LookAt(Vector3 target)
    {
        if (Rotations.TryGetLookRotation(target - Position, Vector3.UnitY, out var rotation))
            Rotation = rotation;
    }

    /// <summary><see cref="LocalToWorld"/> without a copy.</summary>
    internal ref readonly Matrix4x4 LocalToWorldRef
    {
        get
        {
            // Whenever the axes are outdated, the position is, too.
            if (isPositionOutdated)
                UpdateMatrix();
            return ref localToWorld;
        }
    }

    /// <summary>The layer of the object. Stored here because drawing needs it together with the position.</summary>
    internal int Layer
    {
        get;
        set
        {
            field = value;
            Version++;
        }
    }

    private void UpdateMatrix()
    {
        if (areAxesOutdated)
            UpdateAxes();
        localToWorld.W = Parent == null ? new Vector4(localPosition, 1) : Vector4.Transform(new Vector4(localPosition, 1), Parent.LocalToWorldRef);
        (isPositionOutdated, areAxesOutdated) = (false, false);
    }

    /// <summary>
    /// Updates the first three rows of the matrix; the caller must then set the last one. Computes scale times rotation directly, which is faster
    /// than multiplying two matrices.
    /// </summary>
    private void UpdateAxes()
    {
        var (x, y, z, w) = (localRotation.X, localRotation.Y, localRotation.Z, localRotation.W);
        localToWorld.X = new Vector4(1 - 2 * (y * y + z * z), 2 * (x * y + z * w), 2 * (x * z - y * w), 0) * localScale.X;
        localToWorld.Y = new Vector4(2 * (x * y - z * w), 1 - 2 * (x * x + z * z), 2 * (y * z + x * w), 0) * localScale.Y;
        localToWorld.Z = new Vector4(2 * (x * z + y * w), 2 * (y * z - x * w), 1 - 2 * (x * x + y * y), 0) * localScale.Z;
        if (Parent != null)
            localToWorld *= Parent.LocalToWorldRef;
    }

    /// <summary>Like <see cref="InvalidateMatrix"/>, but keeps the axes of the whole branch, because a move doesn't change them.</summary>
    private void InvalidatePosition()
    {
        Version++;
        isPositionOutdated = true;
        for (var i = 0; i < children.Count; i++)
            children[i].InvalidatePosition();
    }

    private void InvalidateMatrix()
    {
        Version++;
        (isPositionOutdated, areAxesOutdated) = (true, true);
        for (var i = 0; i < children.Count; i++)
            children[i].InvalidateMatrix();
    }
}
