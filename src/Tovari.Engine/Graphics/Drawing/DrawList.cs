using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Tovari.Engine;

/// <summary>
/// Everything that one camera draws in one frame, sorted and gathered into batches. Where a frame adds the same as the
/// last one, the last picture is kept.
/// </summary>
public sealed class DrawList
{
    private readonly DrawOrder order = new();
    private readonly List<DrawBatch> batches = [];
    private readonly ClippedQuads clipped = new();
    private Item[] items = new Item[64];
    private int count;
    private int lastCount;
    private bool changed;
    private Vertex[] corners = [];
    private int cornerCount;

    // Columns of the matrix from the world to the camera, to bring all three axes about in one go.
    private Vector4 fromX;
    private Vector4 fromY;
    private Vector4 fromZ;
    private Vector4 origin;
    private Vector4 halfView;
    private Vector3 forward;

    public Camera Camera { get; private set; } = null!;

    /// <summary>Pixels of the picture that one unit of the world takes.</summary>
    internal float PixelsPerUnit { get; private set; }

    /// <summary>The picture's middle in pixels from its bottom left corner; half a pixel in pictures of odd size.</summary>
    internal Vector2 Middle { get; private set; }

    /// <summary>That of the camera: who adds to the list leaves out what is on other layers.</summary>
    public int LayerMask { get; private set; }

    internal ReadOnlySpan<Vertex> Corners => corners.AsSpan(0, cornerCount);

    internal ReadOnlySpan<DrawBatch> Batches => CollectionsMarshal.AsSpan(batches);

    /// <summary>
    /// Adds geometry at its place in the order; what lies outside the view is left out. The quads may change again
    /// after the frame was drawn.
    /// </summary>
    public void Add(in DrawKey key, Quads quads, Clip? clip = null)
    {
        quads.Measure();
        var sphere = quads.Sphere;
        var seen = Vector4.Abs(fromX * sphere.X + fromY * sphere.Y + fromZ * sphere.Z + origin);
        if (!Vector128.LessThanOrEqualAll(seen.AsVector128(), (halfView + new Vector4(sphere.W)).AsVector128()))
            return;
        if (clip != null)
        {
            quads = clipped.Cut(quads, clip);
            if (quads.CornerCount == 0)
                return;
        }
        if (count == items.Length)
            Array.Resize(ref items, count * 2);
        // Without the camera's own place: moving it changes no order, and rounds nothing differently.
        var place = key.At(Vector3.Dot(quads.Anchor, forward));
        ref var item = ref items[count++];
        var version = quads.Version;
        if (item.Quads == quads && item.Version == version && item.Key == place)
            return;
        item = new Item { Quads = quads, Version = version, Key = place };
        changed = true;
    }

    /// <summary>Where a point falls on the picture, in pixels from its middle.</summary>
    internal Vector2 ToPixels(Vector3 world)
    {
        var seen = fromX * world.X + fromY * world.Y + fromZ * world.Z + origin;
        return new Vector2(seen.X, seen.Y) * PixelsPerUnit;
    }

    /// <summary>The way through the world that moves a point by so many pixels.</summary>
    internal Vector3 FromPixels(Vector2 way)
        => new Vector3(fromX.X * way.X + fromX.Y * way.Y, fromY.X * way.X + fromY.Y * way.Y, fromZ.X * way.X + fromZ.Y * way.Y) / PixelsPerUnit;

    internal void Begin(Camera camera)
    {
        Camera = camera;
        LayerMask = camera.LayerMask;
        var axes = camera.WorldToCamera;
        fromX = new Vector4(axes.M11, axes.M12, 0, 0);
        fromY = new Vector4(axes.M21, axes.M22, 0, 0);
        fromZ = new Vector4(axes.M31, axes.M32, 0, 0);
        origin = new Vector4(axes.M41, axes.M42, 0, 0);
        halfView = new Vector4(camera.Size * camera.Aspect, camera.Size, 0, 0);
        forward = new Vector3(axes.M13, axes.M23, axes.M33);
        var area = camera.PixelArea;
        PixelsPerUnit = area.Height / (2 * camera.Size);
        Middle = new Vector2(area.Width, area.Height) / 2;
        clipped.Clear();
        (lastCount, count, changed) = (count, 0, false);
    }

    internal void Finish()
    {
        if (count < lastCount)
        {
            // What was drawn before and no longer is must not be kept alive.
            Array.Clear(items, count, lastCount - count);
            changed = true;
        }
        if (changed)
            Gather();
    }

    private void Gather()
    {
        var all = items.AsSpan(0, count);
        cornerCount = 0;
        foreach (ref readonly var item in all)
            cornerCount += item.Quads.CornerCount;
        if (corners.Length < cornerCount)
            corners = GC.AllocateUninitializedArray<Vertex>(Math.Max(cornerCount, corners.Length * 2));
        batches.Clear();
        var (end, start) = (0, 0);
        Quads? look = null;
        foreach (ref readonly var entry in order.Sort(all))
        {
            var quads = all[entry.Index].Quads;
            if (look == null || !quads.LooksLike(look))
            {
                CloseBatch(look, start, end);
                (look, start) = (quads, end);
            }
            quads.CopyTo(corners.AsSpan(end));
            end += quads.CornerCount;
        }
        CloseBatch(look, start, end);
    }

    private void CloseBatch(Quads? look, int start, int end)
    {
        if (look != null)
            batches.Add(new DrawBatch(look.Material ?? Material.Plain, look.Texture, look.Values, start / 4, (end - start) / 4));
    }

    internal struct Item
    {
        public Quads Quads;
        public DrawKey Key;
        public long Version;
    }
}
