using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Tovari.Engine;

/// <summary>
/// Everything that one camera draws in one frame, sorted and gathered into batches. Corners are first collected as they
/// come, where those that are the same as in the last frame lie already, and then copied in the order of drawing.
/// </summary>
public sealed class DrawList
{
    private readonly DrawOrder order = new();
    private readonly List<DrawBatch> batches = [];
    private readonly ClippedQuads clipped = new();
    private Item[] items = new Item[64];
    private DrawKey[] keys = new DrawKey[64];
    private Piece[] pieces = new Piece[64];
    private int count;
    private int lastCount;
    private bool changed;
    private Vertex[] collected = new Vertex[256];
    private Vertex[] corners = [];
    private int cornerCount;

    // Which corners lie where in the picture: most of it stays as it was.
    private (int Copy, int Start)[] drawn = [];
    private int drawnCount;
    private int lastCopy;
    private int lastLook;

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

    internal void Add(ref RestingShape shape)
    {
        shape.Follow();
        if ((shape.LayerMask & LayerMask) != 0 && Sees(shape.Sphere))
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
        (lastCount, count, cornerCount, changed) = (count, 0, 0, false);
    }

    internal void Finish()
    {
        if (count < lastCount)
        {
            // What was drawn before and no longer is must not be kept alive.
            Array.Clear(items, count, lastCount - count);
            Array.Clear(pieces, count, lastCount - count);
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

    private void Add(in DrawKey key, Vector3 anchor, Quads quads, long version)
    {
        if (count == items.Length)
        {
            Array.Resize(ref items, count * 2);
            Array.Resize(ref keys, count * 2);
            Array.Resize(ref pieces, count * 2);
        }
        // Without the camera's own place: moving it changes no order, and rounds nothing differently.
        var place = key.At(Vector3.Dot(anchor, forward));
        if (keys[count] != place)
        {
            keys[count] = place;
            changed = true;
        }
        ref var item = ref items[count];
        ref var piece = ref pieces[count];
        if (item.Quads != quads || item.Version != version || piece.Start != cornerCount)
            Collect(quads, version);
        cornerCount += piece.Length;
        count++;
    }

    private void Collect(Quads quads, long version)
    {
        changed = true;
        ref var item = ref items[count];
        ref var piece = ref pieces[count];
        (piece.Start, piece.Length, piece.Copy) = (cornerCount, quads.CornerCount, ++lastCopy);
        item.Version = version;
        // Writing a reference costs more than comparing it.
        if (item.Quads != quads)
            item.Quads = quads;
        var look = quads.Look;
        // Values may have changed within.
        if (look.Values != null || !item.Look.IsSame(look))
        {
            item.Look = look;
            piece.Look = count > 0 && look.IsLike(items[count - 1].Look) ? pieces[count - 1].Look : ++lastLook;
        }
        if (collected.Length < cornerCount + quads.CornerCount)
            Array.Resize(ref collected, Math.Max(cornerCount + quads.CornerCount, collected.Length * 2));
        quads.CopyTo(collected.AsSpan(cornerCount));
    }

    private void Gather()
    {
        if (corners.Length < cornerCount || drawn.Length < count)
            (corners, drawn) = (new Vertex[collected.Length], new (int, int)[items.Length]);
        batches.Clear();
        var (start, end, next, last) = (0, 0, 0, 0);
        foreach (ref readonly var entry in order.Sort(keys.AsSpan(0, count)))
        {
            ref readonly var piece = ref pieces[entry.Index];
            if (piece.Look != pieces[last].Look && !items[entry.Index].Look.IsLike(items[last].Look))
            {
                CloseBatch(items[last].Look, start, end);
                start = end;
            }
            last = entry.Index;
            ref var here = ref drawn[next++];
            if (here != (piece.Copy, end))
            {
                here = (piece.Copy, end);
                Quads.Copy(collected.AsSpan(piece.Start, piece.Length), corners.AsSpan(end));
            }
            end += piece.Length;
        }
        CloseBatch(items[last].Look, start, end);
        // What lay behind the last one may be written over before as many are drawn again.
        if (next < drawnCount)
            Array.Clear(drawn, next, drawnCount - next);
        drawnCount = next;
    }

    private void CloseBatch(in Look look, int start, int end)
    {
        if (end > start)
            batches.Add(new DrawBatch(look.Material ?? (look.Texture == null ? Material.Flat : Material.Plain), look.Texture, look.Values, start / 4, (end - start) / 4));
    }

    /// <summary>What was added, to know it again in the next frame.</summary>
    private struct Item
    {
        public Quads Quads;
        public Look Look;
        public long Version;
    }

    /// <summary>Where the corners of an item lie among the collected ones.</summary>
    private struct Piece
    {
        public int Start;
        public int Length;

        /// <summary>Another number whenever they were collected anew.</summary>
        public int Copy;

        /// <summary>Items of one number look alike, and those of different numbers may. 0 is the look without anything.</summary>
        public int Look;
    }
}
