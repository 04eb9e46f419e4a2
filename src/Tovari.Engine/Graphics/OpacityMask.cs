using System.Runtime.Intrinsics;

namespace Tovari.Engine;

/// <summary>One bit for each pixel of a picture: whether it is at least half opaque. That is enough for hit tests.</summary>
internal sealed class OpacityMask
{
    private const int PixelsPerByte = 8;

    private readonly byte[] bits;

    public OpacityMask(ReadOnlySpan<uint> pixels)
    {
        bits = new byte[(pixels.Length + PixelsPerByte - 1) / PixelsPerByte];
        var whole = pixels.Length / PixelsPerByte;
        // Half opaque means that the highest bit of a pixel is set.
        for (var i = 0; i < whole; i++)
            bits[i] = (byte)Vector256.Create(pixels.Slice(i * PixelsPerByte, PixelsPerByte)).ExtractMostSignificantBits();
        for (var i = whole * PixelsPerByte; i < pixels.Length; i++)
            bits[whole] |= (byte)(pixels[i] >> 31 << i % PixelsPerByte);
    }

    public bool this[int index] => (bits[index / PixelsPerByte] >> index % PixelsPerByte & 1) != 0;
}
