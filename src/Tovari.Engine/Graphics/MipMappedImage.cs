using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// A decoded picture, followed by its <see cref="MipMaps"/>. It is in native memory, because the managed heap would stay large long after the picture
/// is gone.
/// </summary>
internal sealed unsafe class MipMappedImage : IDisposable
{
    private byte* start;
    private OpacityMask? solidPixels;

    static MipMappedImage() => MallocOptions.ReturnFreedBlocksImmediately();

    public MipMappedImage(int width, int height)
    {
        (Width, Height) = (width, height);
        Length = width * height * 4 + MipMaps.CountBytesOfSmallerLevels(width, height);
        start = (byte*)NativeMemory.Alloc((nuint)Length);
    }

    ~MipMappedImage() => Free();

    public int Width { get; }

    public int Height { get; }

    /// <summary>In bytes, including the mipmaps.</summary>
    public int Length { get; }

    /// <summary>Valid until this is disposed.</summary>
    public byte* Start => start != null ? start : throw new ObjectDisposedException(nameof(MipMappedImage));

    public Span<uint> PixelsOfAllLevels => new(Start, Length / 4);

    /// <summary>The picture without its mipmaps.</summary>
    public Span<uint> FullSizePixels => PixelsOfAllLevels[..(Width * Height)];

    /// <summary>
    /// Which pixels are at least half opaque, for hit tests. Calculated at the first access. <see cref="Pictures.Decode"/> does that in advance,
    /// usually on a background thread.
    /// </summary>
    public OpacityMask SolidPixels => solidPixels ??= new OpacityMask(FullSizePixels);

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
