using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>How much of a frame becomes pixels.</summary>
internal enum Opening
{
    Closed,

    /// <summary>All that would be drawn is, textures and shaders too, but in a corner of the screen.</summary>
    Small,
    Full,
}

/// <summary>
/// Lets only some frames become pixels. Where the processor draws, pixels are most of a walk's work, and steps ask objects
/// where they are.
/// </summary>
internal sealed class Shutter(GraphicsDevice device) : GraphicsDevice
{
    /// <summary>What is drawn in small is so many times smaller.</summary>
    public const int Shrinking = 4;

    public Opening Opening { get; set; }

    /// <summary>Pictures take the memory that they take of players, seen or not.</summary>
    public bool HoldsPictures { get; set; }

    public override int Width => device.Width;

    public override int Height => device.Height;

    public override float PixelsPerCentimetre => device.PixelsPerCentimetre;

    public override bool DrawsAll => HoldsPictures;

    public override void BeginFrame()
    {
        if (Opening != Opening.Closed)
            device.BeginFrame();
    }

    public override void Begin(in CameraView view)
    {
        if (Opening != Opening.Closed)
            device.Begin(Opening == Opening.Small && view.Target == null ? view with { Area = Shrink(view.Area) } : view);
    }

    public override void Draw(ReadOnlySpan<Vertex> corners, ReadOnlySpan<DrawBatch> batches)
    {
        if (Opening != Opening.Closed)
            device.Draw(corners, batches);
    }

    public override void EndFrame()
    {
        if (Opening != Opening.Closed)
            device.EndFrame();
    }

    public override void Prepare(Texture texture) => device.Prepare(texture);

    private static PixelArea Shrink(PixelArea area)
        => new(area.X / Shrinking, area.Y / Shrinking, area.Width / Shrinking, area.Height / Shrinking);
}
