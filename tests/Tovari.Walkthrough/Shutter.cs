using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Lets only some frames become pixels. Where the processor draws, pixels are three quarters of a walk's work, and steps ask
/// objects where they are; cameras and their lists do the same for every frame.
/// </summary>
internal sealed class Shutter(GraphicsDevice device) : GraphicsDevice
{
    public bool IsOpen { get; set; }

    public override int Width => device.Width;

    public override int Height => device.Height;

    public override float PixelsPerCentimetre => device.PixelsPerCentimetre;

    public override void BeginFrame()
    {
        if (IsOpen)
            device.BeginFrame();
    }

    public override void Begin(in CameraView view)
    {
        if (IsOpen)
            device.Begin(view);
    }

    public override void Draw(ReadOnlySpan<Vertex> corners, ReadOnlySpan<DrawBatch> batches)
    {
        if (IsOpen)
            device.Draw(corners, batches);
    }

    public override void EndFrame()
    {
        if (IsOpen)
            device.EndFrame();
    }

    public override void Prepare(Texture texture) => device.Prepare(texture);
}
