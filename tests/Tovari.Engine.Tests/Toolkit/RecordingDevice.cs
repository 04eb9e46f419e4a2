/*
 * Turns drawn corners into pixel quads and finds the colour on top at a pixel. BeginFrame empties
 * the list, Begin sets the matrix of a view, and Draw converts with the matrix set last, so Begin
 * must come before Draw.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>Keeps the quads of the last picture and tells what lies on top at a pixel.</summary>
public sealed class RecordingDevice(int width, int height) : GraphicsDevice
{
    private readonly List<Vertex[]> quads = [];
    private Matrix4x4 toClip;

    /// <summary>In the order of drawing, in pixels.</summary>
    public IReadOnlyList<Vertex[]> Quads => quads;

    public override int Width { get; } = width;

    public override int Height { get; } = height;

    public override void BeginFrame() => quads.Clear();

    public override void Begin(in CameraView view) => toClip = view.WorldToClip;

    public override void Draw(ReadOnlySpan<Vertex> corners, ReadOnlySpan<DrawBatch> batches)
    {
        for (var i = 0; i < corners.Length; i += 4)
        {
            // A copy, because the positions are overwritten below.
            var quad = corners.Slice(i, 4).ToArray();
            for (var j = 0; j < 4; j++)
            {
                // Vector3.Transform doesn't divide by w, so this suits views without perspective.
                // Clip coordinates from -1 to 1 become 0 to Width or Height.
                var clip = Vector3.Transform(quad[j].Position, toClip);
                quad[j].Position = new Vector3((clip.X + 1) / 2 * Width, (clip.Y + 1) / 2 * Height, 0);
            }
            quads.Add(quad);
        }
    }

    /// <summary>Pixels count from the bottom left.</summary>
    public Color? ColorAt(Vector2 pixel)
    {
        // Later quads cover earlier ones, so the search runs backwards.
        for (var i = quads.Count - 1; i >= 0; i--)
        {
            if (!IsInside(quads[i], pixel))
                continue;
            // The first corner's colour counts for the whole quad; red is in the lowest byte.
            var rgba = quads[i][0].Rgba;
            return new Color((rgba & 0xff) / 255f, (rgba >> 8 & 0xff) / 255f, (rgba >> 16 & 0xff) / 255f, (rgba >> 24) / 255f);
        }
        return null;
    }

    private static bool IsInside(Vertex[] quad, Vector2 at)
    {
        var (left, right) = (true, true);
        for (var i = 0; i < 4; i++)
        {
            var (a, b) = (quad[i].Position, quad[(i + 1) % 4].Position);
            // Zero means that the point is on the edge's line, which fits both directions.
            var side = (b.X - a.X) * (at.Y - a.Y) - (b.Y - a.Y) * (at.X - a.X);
            left &= side >= 0;
            right &= side <= 0;
        }
        return left || right;
    }
}
