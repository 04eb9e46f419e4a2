using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tovari.Engine;

/// <summary>
/// Triangles in world space and what they are drawn with. Its owner keeps it, fills it anew when something changed and
/// adds it to the <see cref="DrawList"/> of every frame. Everything is made of quads, four corners each, going round;
/// a triangle is a quad whose last corner stands twice.
/// </summary>
public sealed class Quads
{
    private Vertex[] corners = [];
    private Vector4 sphere;
    private bool measured;
    private int version;
    private Material? material;
    private Texture? texture;
    private MaterialValues? values;

    /// <summary>Null draws with the plain sprite material.</summary>
    public Material? Material
    {
        get => material;
        set
        {
            material = value;
            version++;
        }
    }

    /// <summary>Null takes the material's own "_MainTex", or white.</summary>
    public Texture? Texture
    {
        get => texture;
        set
        {
            texture = value;
            version++;
        }
    }

    /// <summary>Values that stand before those of the material, for this geometry only.</summary>
    public MaterialValues? Values
    {
        get => values;
        set
        {
            values = value;
            version++;
        }
    }

    /// <summary>The point whose distance from the camera counts for the order.</summary>
    public Vector3 Anchor { get; set; }

    public int CornerCount { get; private set; }

    /// <summary>All corners, to read or to change.</summary>
    public Span<Vertex> Corners
    {
        get
        {
            Change();
            return corners.AsSpan(0, CornerCount);
        }
    }

    internal ReadOnlySpan<Vertex> Drawn => corners.AsSpan(0, CornerCount);

    /// <summary>Another number after every change of anything but the anchor.</summary>
    internal long Version => (long)version << 32 | (uint)(values?.Version ?? 0);

    /// <summary>The middle of a sphere around all corners, its radius as fourth value.</summary>
    internal Vector4 Sphere => sphere;

    public void Clear()
    {
        CornerCount = 0;
        Change();
    }

    /// <summary>Room for so many more quads; the caller fills all corners, four for each quad.</summary>
    public Span<Vertex> Add(int quads)
    {
        var start = CornerCount;
        CornerCount += quads * 4;
        if (CornerCount > corners.Length)
            Array.Resize(ref corners, Math.Max(CornerCount, start * 2));
        Change();
        return corners.AsSpan(start, quads * 4);
    }

    public void AddTriangle(in Vertex a, in Vertex b, in Vertex c)
    {
        var quad = Add(1);
        (quad[0], quad[1], quad[2], quad[3]) = (a, b, c, c);
    }

    /// <summary>Moves all corners, for example from an object's own space into the world.</summary>
    public void Transform(in Matrix4x4 matrix)
    {
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        foreach (ref var corner in Corners)
        {
            var place = Vector3.Transform(corner.Position, matrix);
            corner.Position = place;
            (min, max) = (Vector3.Min(min, place), Vector3.Max(max, place));
        }
        // Measured on the way: whatever moves is moved in every frame.
        Enclose(min, max);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void CopyTo(Span<Vertex> target)
    {
        // Almost everything is a single quad, which is copied without a call.
        if (CornerCount == 4)
            Unsafe.As<Vertex, OneQuad>(ref target[..4][0]) = Unsafe.As<Vertex, OneQuad>(ref corners[0]);
        else
            corners.AsSpan(0, CornerCount).CopyTo(target);
    }

    /// <summary>Takes what the other is drawn with, but none of its corners.</summary>
    internal void TakeLook(Quads other)
        => (Material, Texture, Values, Anchor) = (other.Material, other.Texture, other.Values, other.Anchor);

    internal bool LooksLike(Quads other)
        => material == other.material && texture == other.texture
            && (values == other.values || MaterialValues.AreEqual(values, other.values));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Measure()
    {
        if (!measured)
            MeasureAnew();
    }

    private void Change()
    {
        measured = false;
        version++;
    }

    private void MeasureAnew()
    {
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        foreach (ref readonly var corner in corners.AsSpan(0, CornerCount))
            (min, max) = (Vector3.Min(min, corner.Position), Vector3.Max(max, corner.Position));
        Enclose(min, max);
    }

    /// <summary>Without corners no number comes out, which fails every test of whether it can be seen.</summary>
    private void Enclose(Vector3 min, Vector3 max)
    {
        measured = true;
        sphere = new Vector4((min + max) / 2, Vector3.Distance(min, max) / 2);
    }

    [InlineArray(4)]
    private struct OneQuad
    {
        private Vertex corner;
    }
}
