/*
 * Cuts quads to the planes of a clip on the CPU, for geometry that DrawList.Add receives with a
 * clip. Cheap tests come first: Cut hands back its input if no corner is hidden, and an empty
 * result if the bounding sphere lies behind one edge. Otherwise it goes quad by quad, and those
 * that aren't fully inside pass through the outline lists. These buffers are reused, so a result
 * must be consumed before the next call.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>Cuts geometry at the edges of a clip.</summary>
internal sealed class ClippedQuads
{
    private readonly Quads visibleQuads = new();
    private readonly List<Vertex> outline = [];
    private readonly List<Vertex> visibleOutline = [];
    private Vertex[] corners = [];

    /// <summary>Returns the quads themselves if all of them are inside, otherwise their visible part. Valid until the next call.</summary>
    public Quads Cut(Quads quads, Clip clip)
    {
        if (corners.Length < quads.VertexCount)
            corners = new Vertex[quads.VertexCount * 2];
        var all = corners.AsSpan(0, quads.VertexCount);
        quads.CopyTo(all);
        if (IsInside(all, clip))
            return quads;
        visibleQuads.Clear();
        visibleQuads.CopySettings(quads);
        if (IsOutside(quads.BoundingSphere, clip))
            return visibleQuads;
        for (var i = 0; i < all.Length; i += 4)
        {
            var quad = all.Slice(i, 4);
            if (IsInside(quad, clip))
                quad.CopyTo(visibleQuads.Add(1));
            else
                AddVisiblePart(quad, clip);
        }
        return visibleQuads;
    }

    /// <summary>
    /// Testing corners is enough because the clip is an intersection of half-spaces: a flat quad
    /// can't leave it between visible corners.
    /// </summary>
    private static bool IsInside(ReadOnlySpan<Vertex> corners, Clip clip)
    {
        foreach (ref readonly var corner in corners)
        {
            if (!clip.Contains(corner.Position))
                return false;
        }
        return true;
    }

    /// <summary>
    /// May return false for hidden geometry, for example near a corner of the clip. AddVisiblePart
    /// then finds nothing to add.
    /// </summary>
    private static bool IsOutside(Vector4 sphere, Clip clip)
    {
        foreach (var edge in clip.Edges)
        {
            if (Plane.DotCoordinate(edge, new Vector3(sphere.X, sphere.Y, sphere.Z)) < -sphere.W)
                return true;
        }
        return false;
    }

    private void AddVisiblePart(ReadOnlySpan<Vertex> quad, Clip clip)
    {
        outline.Clear();
        outline.AddRange(quad);
        // Each cut works on the result of the one before.
        foreach (var edge in clip.Edges)
            CutOutline(edge);
        // A fan of quads around the first corner.
        for (var i = 1; i < outline.Count - 1; i += 2)
        {
            // With 5 corners, the fan is 0-1-2-3 and 0-3-4-4: repeating the last corner turns a
            // quad into a triangle. Fewer than 3 corners add nothing.
            var corners = visibleQuads.Add(1);
            corners[0] = outline[0];
            corners[1] = outline[i];
            corners[2] = outline[i + 1];
            corners[3] = outline[Math.Min(i + 2, outline.Count - 1)];
        }
    }

    /// <summary>Cuts the polygon <see cref="outline"/> at an edge and keeps the visible part (Sutherland-Hodgman algorithm).</summary>
    private void CutOutline(Plane edge)
    {
        visibleOutline.Clear();
        for (var i = 0; i < outline.Count; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Count]);
            var (distanceA, distanceB) = (Plane.DotCoordinate(edge, a.Position), Plane.DotCoordinate(edge, b.Position));
            if (distanceA >= 0)
                visibleOutline.Add(a);
            // The signs differ here, so the divisor can't be 0. Distances 3 and -1 give 3 / 4,
            // three quarters of the way to b.
            if (distanceA >= 0 != distanceB >= 0)
                visibleOutline.Add(Interpolate(a, b, distanceA / (distanceA - distanceB)));
        }
        outline.Clear();
        outline.AddRange(visibleOutline);
    }

    private static Vertex Interpolate(in Vertex a, in Vertex b, float t)
    {
        var color = 0u;
        for (var shift = 0; shift < 32; shift += 8)
        {
            var (from, to) = (a.Rgba >> shift & 0xff, b.Rgba >> shift & 0xff);
            // Adding 0.5 rounds to nearest, as the cast truncates.
            color |= (uint)(from + (to - (float)from) * t + 0.5f) << shift;
        }
        return new Vertex(Vector3.Lerp(a.Position, b.Position, t), Vector2.Lerp(a.Uv, b.Uv, t), color);
    }
}
