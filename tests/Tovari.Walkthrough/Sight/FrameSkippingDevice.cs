using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Whether and at which size frames are drawn.</summary>
internal enum Opening
{
    Closed,

    /// <summary>Everything is drawn, with its textures and shaders, but reduced to a corner of the screen.</summary>
    Small,
    Full,
}

/// <summary>
/// A graphics device that skips or shrinks frames. On machines without a graphics card, drawing takes most of the time of a walk, but steps query
/// the positions of objects and need no pixels.
/// </summary>
internal sealed class FrameSkippingDevice(GraphicsDevice device) : GraphicsDevice
{
    /// <summary>Factor by which <see cref="Opening.Small"/> reduces width and height.</summary>
    public const int Shrinking = 4;

    public Opening Opening { get; set; }

    /// <summary>Whether textures are loaded even if they are never drawn, so that the game uses as much memory as on a player's machine.</summary>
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
