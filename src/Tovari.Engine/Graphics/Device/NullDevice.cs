/*
 * Reports the size and pixel density given at construction and discards what cameras draw.
 */
namespace Tovari.Engine;

/// <summary>Draws nothing, for worlds without a window.</summary>
public sealed class NullDevice(int width = 1280, int height = 720, float scale = 1) : GraphicsDevice
{
    public override int Width { get; } = width;

    public override int Height { get; } = height;

    /// <summary>
    /// With a scale of 2, this is twice the base density, so Screen.Scale returns 2.
    /// </summary>
    public override float PixelsPerCentimetre => scale * base.PixelsPerCentimetre;

    public override bool DrawsEveryFrame => false;

    public override void Begin(in CameraView view)
    {
    }

    public override void Draw(ReadOnlySpan<Vertex> corners, ReadOnlySpan<DrawBatch> batches)
    {
    }
}
