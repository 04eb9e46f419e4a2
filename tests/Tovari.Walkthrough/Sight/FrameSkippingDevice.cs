using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Whether and at which size frames are drawn.</summary>
internal enum DrawingMode
{
    Off,

    /// <summary>Everything is drawn, with its textures and shaders, but reduced to a corner of the screen.</summary>
    Small,
    Full,
}

/// <summary>
/// A graphics device that skips or shrinks frames, because drawing is slow without a graphics card, and most steps only query the positions of
/// objects.
/// </summary>
internal sealed class FrameSkippingDevice(GraphicsDevice device) : GraphicsDevice
{
    /// <summary>Factor by which <see cref="DrawingMode.Small"/> reduces width and height.</summary>
    public const int Reduction = 4;

    public DrawingMode DrawingMode { get; set; }

    /// <summary>Whether textures are loaded even if they are never drawn, so that the game uses as much memory as on a player's machine.</summary>
    public bool LoadsAllTextures { get; set; }

    public override int Width => device.Width;

    public override int Height => device.Height;

    public override float PixelsPerCentimetre => device.PixelsPerCentimetre;

    /// <summary>If true, the game decodes pictures when it loads them, even if they are never drawn.</summary>
    public override bool DrawsEveryFrame => LoadsAllTextures;

    public override void BeginFrame()
    {
        if (DrawingMode != DrawingMode.Off)
            device.BeginFrame();
    }

    public override void Begin(in CameraView view)
    {
        if (DrawingMode != DrawingMode.Off)
            device.Begin(DrawingMode == DrawingMode.Small && view.Target == null ? view with { Area = Shrink(view.Area) } : view);
    }

    public override void Draw(ReadOnlySpan<Vertex> corners, ReadOnlySpan<DrawBatch> batches)
    {
        if (DrawingMode != DrawingMode.Off)
            device.Draw(corners, batches);
    }

    public override void EndFrame()
    {
        if (DrawingMode != DrawingMode.Off)
            device.EndFrame();
    }

    public override void Upload(Texture texture) => device.Upload(texture);

    private static PixelArea Shrink(PixelArea area)
        => new(area.X / Reduction, area.Y / Reduction, area.Width / Reduction, area.Height / Reduction);
}
