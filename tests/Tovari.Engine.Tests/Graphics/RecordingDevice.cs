using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>A graphics device that records the last frame and all uploaded textures.</summary>
public sealed class RecordingDevice : GraphicsDevice
{
    public override int Width => Size.Width;

    public override int Height => Size.Height;

    public (int Width, int Height) Size { get; set; } = (1280, 720);

    public List<CameraView> Views { get; } = [];

    public List<DrawBatch> Batches { get; } = [];

    public List<Vertex> Corners { get; } = [];

    /// <summary>The red value of each quad in drawing order. Tests identify quads by it.</summary>
    public int[] RedValues => [.. Corners.Chunk(4).Select(q => (int)(q[0].Rgba & 0xff))];

    /// <summary>The box around everything that was drawn, x and y only.</summary>
    public (Vector2 Min, Vector2 Max) BoundingBox => (
        Corners.Aggregate(new Vector2(float.MaxValue), (a, c) => Vector2.Min(a, new Vector2(c.Position.X, c.Position.Y))),
        Corners.Aggregate(new Vector2(float.MinValue), (a, c) => Vector2.Max(a, new Vector2(c.Position.X, c.Position.Y))));

    /// <summary>The textures passed to <see cref="Upload"/>, in all frames.</summary>
    public List<Texture> UploadedTextures { get; } = [];

    public override void Upload(Texture texture)
    {
        UploadedTextures.Add(texture);
        texture.DetachDecodedPicture()?.Dispose();
    }

    public override void BeginFrame()
    {
        Views.Clear();
        Batches.Clear();
        Corners.Clear();
    }

    public override void Begin(in CameraView view) => Views.Add(view);

    public override void Draw(ReadOnlySpan<Vertex> corners, ReadOnlySpan<DrawBatch> batches)
    {
        Corners.AddRange(corners);
        Batches.AddRange(batches);
    }
}
