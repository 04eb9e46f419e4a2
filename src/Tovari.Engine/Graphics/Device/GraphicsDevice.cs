namespace Tovari.Engine;

/// <summary>
/// What turns finished pictures into pixels. Everything above it works the same without a window: then a
/// <see cref="NullDevice"/> stands here.
/// </summary>
public abstract class GraphicsDevice : IDisposable
{
    /// <summary>Size in pixels of what the cameras draw to.</summary>
    public abstract int Width { get; }

    public abstract int Height { get; }

    /// <summary>That of a usual screen where the system doesn't know better.</summary>
    public virtual float PixelsPerCentimetre => 96 / 2.54f;

    /// <summary>False where hardly anything is drawn: pictures are then decoded when they are, not while they are loaded.</summary>
    public virtual bool DrawsAll => true;

    public virtual void BeginFrame()
    {
    }

    /// <summary>Aims at the camera's part of the screen or of its target texture, and clears it where asked.</summary>
    public abstract void Begin(in CameraView view);

    /// <summary>Draws quads over what the camera has drawn so far.</summary>
    public abstract void Draw(ReadOnlySpan<Vertex> corners, ReadOnlySpan<DrawBatch> batches);

    public virtual void EndFrame()
    {
    }

    /// <summary>Takes the pixels of a texture before it is first drawn.</summary>
    public virtual void Prepare(Texture texture)
    {
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);
}
