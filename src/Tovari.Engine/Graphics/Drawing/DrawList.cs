using System.Numerics;
using System.Runtime.CompilerServices;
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
    private Part[] parts = [];
    private int partCount;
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
        if (!Sees(quads.Sphere))
            return;
        if (clip != null)
        {
            quads = clipped.Cut(quads, clip);
            if (quads.CornerCount == 0)
                return;
        }
        Add(key, quads.Anchor, quads, quads.Version);
    }

    internal void Add(in RestingShape shape)
    {
        if (Sees(shape.Sphere))
            Add(shape.Key, shape.Anchor, shape.Quads!, shape.Version);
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

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private bool Sees(Vector4 sphere)
    {
        var seen = Vector4.Abs(fromX * sphere.X + fromY * sphere.Y + fromZ * sphere.Z + origin);
        return Vector128.LessThanOrEqualAll(seen.AsVector128(), (halfView + new Vector4(sphere.W)).AsVector128());
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Add(in DrawKey key, Vector3 anchor, Quads quads, long version)
    {
        if (count == items.Length)
            Array.Resize(ref items, count * 2);
        // Without the camera's own place: moving it changes no order, and rounds nothing differently.
        var place = key.At(Vector3.Dot(anchor, forward));
        ref var item = ref items[count++];
        if (item.Quads == quads && item.Version == version && item.Key == place)
            return;
        item = new Item { Quads = quads, Version = version, Key = place };
        changed = true;
    }

    /// <summary>Copies only corners that aren't in their place yet, since most of a picture stays as it was.</summary>
    private void Gather()
    {
        var all = items.AsSpan(0, count);
        if (parts.Length < count)
            Array.Resize(ref parts, items.Length);
        batches.Clear();
        var (index, end, start) = (0, 0, 0);
        Quads? look = null;
        var isKept = false;
        foreach (ref readonly var entry in order.Sort(all))
        {
            ref readonly var item = ref all[entry.Index];
            ref var part = ref parts[index++];
            var wasKept = isKept;
            isKept = part.Quads == item.Quads && part.Version == item.Version && part.Start == end;
            if (!isKept)
                Place(item, end, ref part);
            // Two neighbours that are both as before look as like or unlike as before.
            if (!isKept || !wasKept)
                part.OpensBatch = look == null || !item.Quads.LooksLike(parts[index - 2].Quads);
            if (part.OpensBatch)
            {
                CloseBatch(look, start, end);
                (look, start) = (item.Quads, end);
            }
            end += part.Length;
        }
        CloseBatch(look, start, end);
        cornerCount = end;
        if (index < partCount)
            Array.Clear(parts, index, partCount - index);
        partCount = index;
    }

    private void Place(in Item item, int start, ref Part part)
    {
        var length = item.Quads.CornerCount;
        if (corners.Length < start + length)
            Array.Resize(ref corners, Math.Max(start + length, corners.Length * 2));
        item.Quads.CopyTo(corners.AsSpan(start));
        part = new Part { Quads = item.Quads, Version = item.Version, Start = start, Length = length };
    }

    private void CloseBatch(Quads? look, int start, int end)
    {
        if (look != null)
            batches.Add(new DrawBatch(look.Material ?? Material.Plain, look.Texture, look.Values, start / 4, (end - start) / 4));
    }

    /// <summary>What stands where among the corners of the picture.</summary>
    private struct Part
    {
        public Quads Quads;
        public long Version;
        public int Start;
        public int Length;
        public bool OpensBatch;
    }

    internal struct Item
    {
        public Quads Quads;
        public DrawKey Key;
        public long Version;
    }
}
