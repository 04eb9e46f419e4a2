using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// A finished picture with its <see cref="MipMaps"/> behind it, on its way to the graphics device. It lies outside of the
/// collected memory, which would keep the room long after the picture has gone.
/// </summary>
internal sealed unsafe class FinishedPixels : IDisposable
{
    private byte* start;
    private SolidPixels? solid;

    static FinishedPixels() => LargeBlocks.GiveBackAtOnce();

    public FinishedPixels(int width, int height)
    {
        (Width, Height) = (width, height);
        Length = width * height * 4 + MipMaps.CountBytes(width, height);
        start = (byte*)NativeMemory.Alloc((nuint)Length);
    }

    ~FinishedPixels() => Free();

    public int Width { get; }

    public int Height { get; }

    /// <summary>In bytes, with all smaller copies.</summary>
    public int Length { get; }

    /// <summary>Valid until this is disposed.</summary>
    public byte* Start => start != null ? start : throw new ObjectDisposedException(nameof(FinishedPixels));

    public Span<uint> All => new(Start, Length / 4);

    /// <summary>The picture alone.</summary>
    public Span<uint> Picture => All[..(Width * Height)];

    /// <summary>Found while it is decoded, beside the frames.</summary>
    public SolidPixels Solid => solid ??= new SolidPixels(Picture);

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        if (start == null)
            return;
        NativeMemory.Free(start);
        start = null;
    }
}
