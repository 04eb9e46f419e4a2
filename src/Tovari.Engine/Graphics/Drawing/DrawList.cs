using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tovari.Engine;

/// <summary>Everything that one camera draws in one frame, sorted and gathered into batches.</summary>
public sealed class DrawList
{
    private readonly DrawOrder order = new();
    private readonly List<DrawBatch> batches = [];
    private readonly ClippedQuads clipped = new();
    private Quads[] pieces = new Quads[64];
    private Vertex[] corners = [];
    private int cornerCount;

    // The camera's axes; the fourth values bring its place to 0.
    private Vector4 right;
    private Vector4 up;
    private Vector4 forward;
    private float halfWidth;
    private float halfHeight;

    public Camera Camera { get; private set; } = null!;

    internal ReadOnlySpan<Vertex> Corners => corners.AsSpan(0, cornerCount);

    internal ReadOnlySpan<DrawBatch> Batches => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(batches);

    /// <summary>
    /// Adds geometry at its place in the order; what lies outside the view is left out. The quads may change again
    /// after the frame was drawn.
    /// </summary>
    public void Add(in DrawKey key, Quads quads, Clip? clip = null)
    {
        quads.Measure();
        var middle = quads.Sphere with { W = 1 };
        var radius = quads.Sphere.W;
        // Nothing at all has a negative radius and fails here as well.
        if (!(MathF.Abs(Vector4.Dot(middle, right)) <= halfWidth + radius && MathF.Abs(Vector4.Dot(middle, up)) <= halfHeight + radius))
            return;
        if (clip != null)
        {
            quads = clipped.Cut(quads, clip);
            if (quads.CornerCount == 0)
                return;
        }
        var index = order.Add(key.At(Vector4.Dot(new Vector4(quads.Anchor, 1), forward)));
        if (index == pieces.Length)
            Array.Resize(ref pieces, index * 2);
        pieces[index] = quads;
        cornerCount += quads.CornerCount;
    }

    internal void Begin(Camera camera)
    {
        Camera = camera;
        var axes = camera.WorldToCamera;
        right = new Vector4(axes.M11, axes.M21, axes.M31, axes.M41);
        up = new Vector4(axes.M12, axes.M22, axes.M32, axes.M42);
        forward = new Vector4(axes.M13, axes.M23, axes.M33, axes.M43);
        halfHeight = camera.Size;
        halfWidth = camera.Size * camera.Aspect;
        order.Clear();
        clipped.Clear();
        cornerCount = 0;
    }

    internal void Finish()
    {
        if (corners.Length < cornerCount)
            corners = GC.AllocateUninitializedArray<Vertex>(Math.Max(cornerCount, corners.Length * 2));
        batches.Clear();
        var (end, start) = (0, 0);
        Quads? look = null;
        foreach (var entry in order.Sort())
        {
            var piece = pieces[entry.Index];
            if (look == null || !piece.LooksLike(look))
            {
                CloseBatch(look, start, end);
                (look, start) = (piece, end);
            }
            piece.CopyTo(corners, end);
            end += piece.CornerCount;
        }
        CloseBatch(look, start, end);
    }

    private void CloseBatch(Quads? look, int start, int end)
    {
        if (look != null)
            batches.Add(new DrawBatch(look.Material ?? Material.Plain, look.Texture, look.Values, start / 4, (end - start) / 4));
    }
}
