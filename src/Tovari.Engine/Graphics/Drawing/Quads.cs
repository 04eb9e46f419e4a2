using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Triangles in world space and what they are drawn with. Its owner keeps it, fills it anew when something changed and
/// adds it to the <see cref="DrawList"/> of every frame. Everything is made of quads, four corners each, going round;
/// a triangle is a quad whose last corner stands twice.
/// </summary>
public sealed class Quads
{
    private Vertex[] corners = [];
    private bool measured;

    /// <summary>Null draws with the plain sprite material.</summary>
    public Material? Material { get; set; }

    /// <summary>Null takes the material's own "_MainTex", or white.</summary>
    public Texture? Texture { get; set; }

    /// <summary>Values that stand before those of the material, for this geometry only.</summary>
    public MaterialValues? Values { get; set; }

    /// <summary>The point whose distance from the camera counts for the order.</summary>
    public Vector3 Anchor { get; set; }

    public int CornerCount { get; private set; }

    /// <summary>All corners, to read or to change.</summary>
    public Span<Vertex> Corners
    {
        get
        {
            measured = false;
            return corners.AsSpan(0, CornerCount);
        }
    }

    internal Vertex[] Array => corners;

    /// <summary>The middle of a sphere around all corners, its radius as fourth value.</summary>
    internal Vector4 Sphere { get; private set; }

    public void Clear()
    {
        CornerCount = 0;
        measured = false;
    }

    /// <summary>Room for so many more quads; the caller fills all corners, four for each quad.</summary>
    public Span<Vertex> Add(int quads)
    {
        var start = CornerCount;
        CornerCount += quads * 4;
        if (CornerCount > corners.Length)
            System.Array.Resize(ref corners, Math.Max(CornerCount, start * 2));
        measured = false;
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
        foreach (ref var corner in Corners)
            corner.Position = Vector3.Transform(corner.Position, matrix);
    }

    internal void CopyTo(Vertex[] target, int start) => corners.AsSpan(0, CornerCount).CopyTo(target.AsSpan(start));

    /// <summary>Takes what the other is drawn with, but none of its corners.</summary>
    internal void TakeLook(Quads other)
        => (Material, Texture, Values, Anchor) = (other.Material, other.Texture, other.Values, other.Anchor);

    internal bool LooksLike(Quads other)
        => Material == other.Material && Texture == other.Texture
            && (Values == other.Values || MaterialValues.AreEqual(Values, other.Values));

    internal void Measure()
    {
        if (measured)
            return;
        measured = true;
        if (CornerCount == 0)
        {
            // Fails every test of whether it can be seen.
            Sphere = new Vector4(0, 0, 0, float.NegativeInfinity);
            return;
        }
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var corner in corners.AsSpan(0, CornerCount))
            (min, max) = (Vector3.Min(min, corner.Position), Vector3.Max(max, corner.Position));
        Sphere = new Vector4((min + max) / 2, Vector3.Distance(min, max) / 2);
    }
}
