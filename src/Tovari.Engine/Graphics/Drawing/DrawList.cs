using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Tovari.Engine;

/// <summary>
/// Everything that one camera draws in one frame, sorted and grouped into batches. Corners are first collected in the order in which they are added,
/// and then copied in drawing order. Both steps skip corners that are unchanged since the last frame.
/// </summary>
public sealed class DrawList
{
    private readonly DrawOrder order = new();
    private readonly List<DrawBatch> batches = [];
    private readonly ClippedQuads clippedQuads = new();
    private Item[] items = new Item[64];
    private DrawKey[] keys = new DrawKey[64];
    private VertexRange[] pieces = new VertexRange[64];
    private int count;
    private int lastPieceCount;
    private bool hasChanged;
    private Vertex[] collectedCorners = new Vertex[256];
    private Vertex[] corners = [];
    private int cornerCount;

    // The vertex ranges in "corners", in drawing order, with their start there. A range is copied again only if it or its start has changed.
    private (int Copy, int Start)[] copiedPieces = [];
    private int copiedPieceCount;
    private int lastCopyNumber;
    private int lastLookNumber;

    // Rows of the world-to-camera matrix without its z column, to calculate x and y of a point together.
    private Vector4 axisX;
    private Vector4 axisY;
    private Vector4 axisZ;
    private Vector4 origin;
    private Vector4 halfViewSize;
    private Vector3 forward;

    public Camera Camera { get; private set; } = null!;

    /// <summary>Pixels of the picture per world unit.</summary>
    internal float PixelsPerUnit { get; private set; }

    /// <summary>The centre of the picture, in pixels from its bottom left corner. Not a whole number if the size is odd.</summary>
    internal Vector2 Middle { get; private set; }

    /// <summary>The layers of the camera. Callers must not add objects of other layers.</summary>
    public int LayerMask { get; private set; }

    internal ReadOnlySpan<Vertex> Corners => corners.AsSpan(0, cornerCount);

    internal ReadOnlySpan<DrawBatch> Batches => CollectionsMarshal.AsSpan(batches);

    /// <summary>Adds geometry at the key's position in the drawing order, unless the geometry is outside of the view.</summary>
    public void Add(in DrawKey key, Quads quads, Clip? clip = null)
    {
        if (!IsInView(quads.Sphere))
            return;
        if (clip != null)
        {
            quads = clippedQuads.Cut(quads, clip);
            if (quads.VertexCount == 0)
                return;
        }
        Add(key, quads.Anchor, quads, quads.Version);
    }

    internal void Add(ref CachedDrawable shape)
    {
        shape.UpdatePosition();
        if ((shape.LayerMask & LayerMask) != 0 && IsInView(shape.Sphere))
            Add(shape.Key, shape.Anchor, shape.Quads!, shape.Version);
    }

    /// <summary>Converts a world position to pixels from the centre of the picture.</summary>
    internal Vector2 ToPixels(Vector3 world)
    {
        var seen = axisX * world.X + axisY * world.Y + axisZ * world.Z + origin;
        return new Vector2(seen.X, seen.Y) * PixelsPerUnit;
    }

    /// <summary>Converts a movement in pixels to one in the world.</summary>
    internal Vector3 ToWorldMovement(Vector2 pixels)
        => new Vector3(axisX.X * pixels.X + axisX.Y * pixels.Y, axisY.X * pixels.X + axisY.Y * pixels.Y, axisZ.X * pixels.X + axisZ.Y * pixels.Y) / PixelsPerUnit;

    internal void Begin(Camera camera)
    {
        Camera = camera;
        LayerMask = camera.LayerMask;
        var axes = camera.WorldToCamera;
        axisX = new Vector4(axes.M11, axes.M12, 0, 0);
        axisY = new Vector4(axes.M21, axes.M22, 0, 0);
        axisZ = new Vector4(axes.M31, axes.M32, 0, 0);
        origin = new Vector4(axes.M41, axes.M42, 0, 0);
        halfViewSize = new Vector4(camera.Size * camera.Aspect, camera.Size, 0, 0);
        forward = new Vector3(axes.M13, axes.M23, axes.M33);
        var area = camera.PixelArea;
        PixelsPerUnit = area.Height / (2 * camera.Size);
        Middle = new Vector2(area.Width, area.Height) / 2;
        (lastPieceCount, count, cornerCount, hasChanged) = (count, 0, 0, false);
    }

    internal void Finish()
    {
        if (count < lastPieceCount)
        {
            // Releases the references to objects that are no longer drawn.
            Array.Clear(items, count, lastPieceCount - count);
            Array.Clear(pieces, count, lastPieceCount - count);
            hasChanged = true;
        }
        if (hasChanged)
            CopyInDrawingOrder();
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private bool IsInView(Vector4 sphere)
    {
        var seen = Vector4.Abs(axisX * sphere.X + axisY * sphere.Y + axisZ * sphere.Z + origin);
        return Vector128.LessThanOrEqualAll(seen.AsVector128(), (halfViewSize + new Vector4(sphere.W)).AsVector128());
    }

    private void Add(in DrawKey key, Vector3 anchor, Quads quads, long version)
    {
        if (count == items.Length)
        {
            Array.Resize(ref items, count * 2);
            Array.Resize(ref keys, count * 2);
            Array.Resize(ref pieces, count * 2);
        }
        // The distance is measured from the world's origin instead of the camera, so that moving the camera changes neither the order nor the
        // rounding.
        var place = key.At(Vector3.Dot(anchor, forward));
        if (keys[count] != place)
        {
            keys[count] = place;
            hasChanged = true;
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
        hasChanged = true;
        ref var item = ref items[count];
        ref var piece = ref pieces[count];
        (piece.Start, piece.Length, piece.CopyNumber) = (cornerCount, quads.VertexCount, ++lastCopyNumber);
        item.Version = version;
        // Writing a reference costs more than comparing it.
        if (item.Quads != quads)
            item.Quads = quads;
        var look = quads.Look;
        // The content of the material values may have changed.
        if (look.Values != null || !item.Look.IsSame(look))
        {
            item.Look = look;
            piece.LookNumber = count > 0 && look.CanShareBatch(items[count - 1].Look) ? pieces[count - 1].LookNumber : ++lastLookNumber;
        }
        if (collectedCorners.Length < cornerCount + quads.VertexCount)
            Array.Resize(ref collectedCorners, Math.Max(cornerCount + quads.VertexCount, collectedCorners.Length * 2));
        quads.CopyTo(collectedCorners.AsSpan(cornerCount));
    }

    private void CopyInDrawingOrder()
    {
        if (corners.Length < cornerCount || copiedPieces.Length < count)
            (corners, copiedPieces) = (new Vertex[collectedCorners.Length], new (int, int)[items.Length]);
        batches.Clear();
        var (start, end, next, last) = (0, 0, 0, 0);
        foreach (ref readonly var entry in order.Sort(keys.AsSpan(0, count)))
        {
            ref readonly var piece = ref pieces[entry.Index];
            if (piece.LookNumber != pieces[last].LookNumber && !items[entry.Index].Look.CanShareBatch(items[last].Look))
            {
                CloseBatch(items[last].Look, start, end);
                start = end;
            }
            last = entry.Index;
            ref var here = ref copiedPieces[next++];
            if (here != (piece.CopyNumber, end))
            {
                here = (piece.CopyNumber, end);
                Quads.Copy(collectedCorners.AsSpan(piece.Start, piece.Length), corners.AsSpan(end));
            }
            end += piece.Length;
        }
        CloseBatch(items[last].Look, start, end);
        // Clears the entries that are left from the last frame, because their corners may be overwritten before the entries are used again.
        if (next < copiedPieceCount)
            Array.Clear(copiedPieces, next, copiedPieceCount - next);
        copiedPieceCount = next;
    }

    private void CloseBatch(in Look look, int start, int end)
    {
        if (end > start)
            batches.Add(new DrawBatch(look.Material ?? (look.Texture == null ? Material.Flat : Material.Plain), look.Texture, look.Values, start / 4, (end - start) / 4));
    }

    /// <summary>An added item, to detect in the next frame whether it has changed.</summary>
    private struct Item
    {
        public Quads Quads;
        public Look Look;
        public long Version;
    }

    /// <summary>The position of an item's corners in <see cref="collectedCorners"/>.</summary>
    private struct VertexRange
    {
        public int Start;
        public int Length;

        /// <summary>A new number whenever the corners are collected again.</summary>
        public int CopyNumber;

        /// <summary>Items with the same number have the same look. Items with different numbers can have the same look, too.</summary>
        public int LookNumber;
    }
}
