using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tovari.Engine;

/// <summary>
/// Geometry with its material and texture. A renderer or widget keeps its quads and fills them again after changes. Each quad has four corners, in
/// circular order. A triangle is a quad whose last corner is repeated.
/// </summary>
public sealed class Quads
{
    private Vertex[] corners = [];
    private Vector3 sortingPoint;
    private Bounds box;
    private bool isBoxValid;
    private int version;
    private Material? material;
    private Texture? texture;
    private MaterialValues? values;

    /// <summary>Null for a plain material, which draws the texture times the colour, or only the colour if there is no texture.</summary>
    public Material? Material
    {
        get => material;
        set
        {
            material = value;
            version++;
        }
    }

    /// <summary>Null for the material's own "_MainTex". If that is missing, too, the geometry is drawn as if its texture were white.</summary>
    public Texture? Texture
    {
        get => texture;
        set
        {
            texture = value;
            version++;
        }
    }

    /// <summary>Values that replace those of the material, for this geometry only.</summary>
    public MaterialValues? Values
    {
        get => values;
        set
        {
            values = value;
            version++;
        }
    }

    /// <summary>
    /// The point whose distance along the camera's view is part of the <see cref="DrawKey"/>. Always the position of the <see cref="CornerSpace"/>,
    /// if there is one.
    /// </summary>
    public Vector3 SortingPoint
    {
        get => CornerSpace == null ? sortingPoint : CornerSpace.LocalToWorldRef.Translation;
        set => sortingPoint = value;
    }

    public int VertexCount { get; private set; }

    /// <summary>All corners. Reading this property counts as a change of the geometry, because callers can write to the corners.</summary>
    public Span<Vertex> Corners
    {
        get
        {
            MarkAsChanged();
            return corners.AsSpan(0, VertexCount);
        }
    }

    internal ReadOnlySpan<Vertex> ReadOnlyCorners => corners.AsSpan(0, VertexCount);

    /// <summary>
    /// The object in whose local space the corners are. They move with it, and its position is the sorting point. Null for world space.
    /// </summary>
    internal Transform? CornerSpace { get; set; }

    /// <summary>Changes when the material, texture, values or corners change, and when <see cref="CornerSpace"/> moves.</summary>
    internal long Version => (long)version << 32 | (uint)((values?.Version ?? 0) + (CornerSpace?.Version ?? 0));

    /// <summary>The box around all corners, in their own space.</summary>
    internal Bounds Box
    {
        get
        {
            if (!isBoxValid)
                UpdateBox();
            return box;
        }
    }

    /// <summary>A sphere around all corners, in world space: its centre in X, Y and Z, its radius in W.</summary>
    internal Vector4 BoundingSphere => CornerSpace == null ? new Vector4(Box.Center, Box.Extents.Length()) : Box.GetBoundingSphere(CornerSpace.LocalToWorldRef);

    public void Clear()
    {
        VertexCount = 0;
        MarkAsChanged();
    }

    /// <summary>Adds quads and returns their corners, four for each quad, which the caller must set.</summary>
    public Span<Vertex> Add(int quads)
    {
        var start = VertexCount;
        VertexCount += quads * 4;
        if (VertexCount > corners.Length)
            Array.Resize(ref corners, Math.Max(VertexCount, start * 2));
        MarkAsChanged();
        return corners.AsSpan(start, quads * 4);
    }

    public void AddTriangle(in Vertex a, in Vertex b, in Vertex c)
    {
        var quad = Add(1);
        (quad[0], quad[1], quad[2], quad[3]) = (a, b, c, c);
    }

    /// <summary>Transforms all corners, for example from an object's local space to world space.</summary>
    public void Transform(in Matrix4x4 matrix) => TransformTo(Corners, matrix, corners);

    /// <summary>Copies the corners in world space.</summary>
    internal void CopyTo(Span<Vertex> target)
    {
        if (CornerSpace == null)
            Copy(ReadOnlyCorners, target);
        else
            TransformTo(ReadOnlyCorners, CornerSpace.LocalToWorldRef, target);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static void Copy(ReadOnlySpan<Vertex> from, Span<Vertex> to)
    {
        // Copies a single quad, such as a simple sprite, without a call.
        if (from.Length == 4)
            Unsafe.As<Vertex, OneQuad>(ref to[..4][0]) = Unsafe.As<Vertex, OneQuad>(ref Unsafe.AsRef(in from[0]));
        else
            from.CopyTo(to);
    }

    internal void CopySettings(Quads other)
        => (Material, Texture, Values, SortingPoint) = (other.Material, other.Texture, other.Values, other.SortingPoint);

    internal Look Look => new(material, texture, values);

    private static void TransformTo(ReadOnlySpan<Vertex> from, in Matrix4x4 matrix, Span<Vertex> to)
    {
        var (x, y, z, origin) = (matrix.X, matrix.Y, matrix.Z, matrix.W);
        to = to[..from.Length];
        for (var i = 0; i < from.Length; i++)
        {
            ref readonly var corner = ref from[i];
            var place = x * corner.Position.X + y * corner.Position.Y + z * corner.Position.Z + origin;
            ref var placed = ref to[i];
            placed.Position = place.AsVector3();
            placed.Uv = corner.Uv;
            placed.Rgba = corner.Rgba;
        }
    }

    private void MarkAsChanged()
    {
        isBoxValid = false;
        version++;
    }

    /// <summary>Without corners the box's centre is NaN, so that every visibility test fails.</summary>
    private void UpdateBox()
    {
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        foreach (ref readonly var corner in ReadOnlyCorners)
            (min, max) = (Vector3.Min(min, corner.Position), Vector3.Max(max, corner.Position));
        (box, isBoxValid) = (new Bounds((min + max) / 2, max - min), true);
    }

    [InlineArray(4)]
    private struct OneQuad
    {
        private Vertex corner;
    }
}
