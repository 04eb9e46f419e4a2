using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tovari.Engine;

/// <summary>
/// Triangles and what they are drawn with. Its owner keeps it, fills it anew when something changed and adds it to the
/// <see cref="DrawList"/> of every frame. Everything is made of quads, four corners each, going round; a triangle is a
/// quad whose last corner stands twice.
/// </summary>
public sealed class Quads
{
    private Vertex[] corners = [];
    private Vector3 anchor;
    private Bounds box;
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
    public Vector3 Anchor
    {
        get => Frame == null ? anchor : Frame.ToWorld.Translation;
        set => anchor = value;
    }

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

    /// <summary>
    /// The object in whose own space the corners are. They go where it goes, as the anchor does; null means the world.
    /// </summary>
    internal Transform? Frame { get; set; }

    /// <summary>Another number after every change of anything but the anchor.</summary>
    internal long Version => (long)version << 32 | (uint)((values?.Version ?? 0) + (Frame?.Version ?? 0));

    /// <summary>The box around all corners in their own space.</summary>
    internal Bounds Box
    {
        get
        {
            if (!measured)
                Measure();
            return box;
        }
    }

    /// <summary>The middle of a sphere around all corners in the world, its radius as fourth value.</summary>
    internal Vector4 Sphere => Frame == null ? new Vector4(Box.Center, Box.Extents.Length()) : Box.SphereAt(Frame.ToWorld);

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
    public void Transform(in Matrix4x4 matrix) => Place(Corners, matrix, corners);

    /// <summary>Writes the corners as they lie in the world.</summary>
    internal void CopyTo(Span<Vertex> target)
    {
        if (Frame == null)
            Copy(Drawn, target);
        else
            Place(Drawn, Frame.ToWorld, target);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static void Copy(ReadOnlySpan<Vertex> from, Span<Vertex> to)
    {
        // Almost everything is a single quad, which is copied without a call.
        if (from.Length == 4)
            Unsafe.As<Vertex, OneQuad>(ref to[..4][0]) = Unsafe.As<Vertex, OneQuad>(ref Unsafe.AsRef(in from[0]));
        else
            from.CopyTo(to);
    }

    /// <summary>Takes what the other is drawn with, but none of its corners.</summary>
    internal void TakeLook(Quads other)
        => (Material, Texture, Values, Anchor) = (other.Material, other.Texture, other.Values, other.Anchor);

    internal Look Look => new(material, texture, values);

    private static void Place(ReadOnlySpan<Vertex> from, in Matrix4x4 matrix, Span<Vertex> to)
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

    private void Change()
    {
        measured = false;
        version++;
    }

    /// <summary>Without corners no number comes out, which fails every test of whether it can be seen.</summary>
    private void Measure()
    {
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        foreach (ref readonly var corner in Drawn)
            (min, max) = (Vector3.Min(min, corner.Position), Vector3.Max(max, corner.Position));
        (box, measured) = (new Bounds((min + max) / 2, max - min), true);
    }

    [InlineArray(4)]
    private struct OneQuad
    {
        private Vertex corner;
    }
}
