using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Tovari.Engine;

/// <summary>
/// The geometry of all drawables that one camera draws in one frame, sorted and grouped into batches. Corners are first collected in the order in
/// which they are added, and then copied in drawing order. Both steps usually skip corners that are unchanged since the last frame.
/// </summary>
public sealed class DrawList
{
    private readonly DrawOrder order = new();
    private readonly List<DrawBatch> batches = [];
    private readonly ClippedQuads clippedQuads = new();
    private Item[] items = new Item[64];
    private DrawKey[] keys = new DrawKey[64];
    private VertexRange[] vertexRanges = new VertexRange[64];
    private int count;
    private int previousItemCount;

    /// <summary>Whether the items have changed since the last frame. If not, the batches of the last frame are drawn again.</summary>
    private bool hasChanged;

    private Vertex[] collectedCorners = new Vertex[256];
    private Vertex[] sortedCorners = [];
    private int cornerCount;

    // For each copied vertex range, in drawing order: its version and its start in sortedCorners. Copied again only if either has changed.
    private (int CornersVersion, int Start)[] copiedRanges = [];
    private int copiedRangeCount;
    private int lastCornersVersion;
    private int lastLookNumber;

    // The axes and the origin are the rows of the world-to-camera matrix without its z column, to calculate x and y of a point together.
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

    /// <summary>The render layers of the camera. Callers must not add objects of other layers.</summary>
    public int LayerMask { get; private set; }

    internal ReadOnlySpan<Vertex> Corners => sortedCorners.AsSpan(0, cornerCount);

    internal ReadOnlySpan<DrawBatch> Batches => CollectionsMarshal.AsSpan(batches);

    /// <summary>
    /// Adds geometry at the key's position in the drawing order. Skips it if its bounding sphere is outside the view, and cuts it at the edges of the
    /// clip.
    /// </summary>
    public void Add(in DrawKey key, Quads quads, Clip? clip = null)
    {
        if (!IsInView(quads.BoundingSphere))
            return;
        if (clip != null)
        {
            quads = clippedQuads.Cut(quads, clip);
            if (quads.VertexCount == 0)
                return;
        }
        Add(key, quads.SortingPoint, quads, quads.Version);
    }

    internal void Add(ref CachedDrawable cachedDrawable)
    {
        cachedDrawable.UpdatePosition();
        if ((cachedDrawable.LayerMask & LayerMask) != 0 && IsInView(cachedDrawable.BoundingSphere))
            Add(cachedDrawable.Key, cachedDrawable.SortingPoint, cachedDrawable.Quads!, cachedDrawable.Version);
    }

    /// <summary>Converts a world position to pixels from the centre of the picture.</summary>
    internal Vector2 ToPixels(Vector3 world)
    {
        var cameraPoint = axisX * world.X + axisY * world.Y + axisZ * world.Z + origin;
        return new Vector2(cameraPoint.X, cameraPoint.Y) * PixelsPerUnit;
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
        (previousItemCount, count, cornerCount, hasChanged) = (count, 0, 0, false);
    }

    internal void Finish()
    {
        if (count < previousItemCount)
        {
            // Releases the references to objects that are no longer drawn.
            Array.Clear(items, count, previousItemCount - count);
            Array.Clear(vertexRanges, count, previousItemCount - count);
            hasChanged = true;
        }
        if (hasChanged)
            SortIntoBatches();
    }

    /// <param name="sphere">Its centre in X, Y and Z, its radius in W.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private bool IsInView(Vector4 sphere)
    {
        var distanceFromCentre = Vector4.Abs(axisX * sphere.X + axisY * sphere.Y + axisZ * sphere.Z + origin);
        return Vector128.LessThanOrEqualAll(distanceFromCentre.AsVector128(), (halfViewSize + new Vector4(sphere.W)).AsVector128());
    }

    private void Add(in DrawKey key, Vector3 sortingPoint, Quads quads, long version)
    {
        if (count == items.Length)
        {
            Array.Resize(ref items, count * 2);
            Array.Resize(ref keys, count * 2);
            Array.Resize(ref vertexRanges, count * 2);
        }
        // The distance is measured from the world's origin instead of the camera, so that the keys stay the same when the camera moves.
        var keyWithDistance = key.At(Vector3.Dot(sortingPoint, forward));
        if (keys[count] != keyWithDistance)
        {
            keys[count] = keyWithDistance;
            hasChanged = true;
        }
        ref var item = ref items[count];
        ref var range = ref vertexRanges[count];
        if (item.Quads != quads || item.Version != version || range.Start != cornerCount)
            CollectCorners(quads, version);
        cornerCount += range.Length;
        count++;
    }

    private void CollectCorners(Quads quads, long version)
    {
        hasChanged = true;
        ref var item = ref items[count];
        ref var range = ref vertexRanges[count];
        (range.Start, range.Length, range.CornersVersion) = (cornerCount, quads.VertexCount, ++lastCornersVersion);
        item.Version = version;
        // Writing a reference costs more than comparing it.
        if (item.Quads != quads)
            item.Quads = quads;
        var look = quads.Look;
        // The content of the material values may have changed.
        if (look.Values != null || !item.Look.HasSameReferences(look))
        {
            item.Look = look;
            range.LookNumber = count > 0 && look.CanShareBatch(items[count - 1].Look) ? vertexRanges[count - 1].LookNumber : ++lastLookNumber;
        }
        if (collectedCorners.Length < cornerCount + quads.VertexCount)
            Array.Resize(ref collectedCorners, Math.Max(cornerCount + quads.VertexCount, collectedCorners.Length * 2));
        quads.CopyTo(collectedCorners.AsSpan(cornerCount));
    }

    private void SortIntoBatches()
    {
        if (sortedCorners.Length < cornerCount || copiedRanges.Length < count)
            (sortedCorners, copiedRanges) = (new Vertex[collectedCorners.Length], new (int, int)[items.Length]);
        batches.Clear();
        var (batchStart, batchEnd, next, previousIndex) = (0, 0, 0, 0);
        foreach (ref readonly var entry in order.Sort(keys.AsSpan(0, count)))
        {
            ref readonly var range = ref vertexRanges[entry.Index];
            if (range.LookNumber != vertexRanges[previousIndex].LookNumber && !items[entry.Index].Look.CanShareBatch(items[previousIndex].Look))
            {
                CloseBatch(items[previousIndex].Look, batchStart, batchEnd);
                batchStart = batchEnd;
            }
            previousIndex = entry.Index;
            ref var copiedRange = ref copiedRanges[next++];
            if (copiedRange != (range.CornersVersion, batchEnd))
            {
                copiedRange = (range.CornersVersion, batchEnd);
                Quads.Copy(collectedCorners.AsSpan(range.Start, range.Length), sortedCorners.AsSpan(batchEnd));
            }
            batchEnd += range.Length;
        }
        CloseBatch(items[previousIndex].Look, batchStart, batchEnd);
        // Clears the entries that are left from the last frame, so that their corners are copied again at the next use. Until then, other corners may
        // overwrite them.
        if (next < copiedRangeCount)
            Array.Clear(copiedRanges, next, copiedRangeCount - next);
        copiedRangeCount = next;
    }

    private void CloseBatch(in Look look, int start, int end)
    {
        if (end > start)
            batches.Add(new DrawBatch(look.Material ?? (look.Texture == null ? Material.Untextured : Material.Plain), look.Texture, look.Values, start / 4, (end - start) / 4));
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
        public int CornersVersion;

        /// <summary>Equal numbers mean equal looks, which saves a comparison. Items with different numbers can have equal looks, too.</summary>
        public int LookNumber;
    }
}
