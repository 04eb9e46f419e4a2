namespace Tovari.Engine;

/// <summary>
/// Draws quads to the screen or to a texture. By default, a world has a <see cref="NullDevice"/>, so that drawing code also works without a window.
/// </summary>
public abstract class GraphicsDevice : IDisposable
{
    /// <summary>Size of the window's content in pixels.</summary>
    public abstract int Width { get; }

    public abstract int Height { get; }

    /// <summary>The default value is that of a usual screen.</summary>
    public virtual float PixelsPerCentimetre => 96 / 2.54f;

    /// <summary>False if most pictures are never drawn. They are then decoded at their first use instead of when they are loaded.</summary>
    public virtual bool DrawsEveryFrame => true;

    public virtual void BeginFrame()
    {
    }

    /// <summary>Selects the camera's part of the screen or of its target texture, and clears it if the camera has a background.</summary>
    public abstract void Begin(in CameraView view);

    /// <summary>Draws quads over what the camera has drawn so far.</summary>
    public abstract void Draw(ReadOnlySpan<Vertex> corners, ReadOnlySpan<DrawBatch> batches);

    public virtual void EndFrame()
    {
    }

    /// <summary>Uploads a texture before it is first drawn.</summary>
    public virtual void Upload(Texture texture)
    {
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);
}
