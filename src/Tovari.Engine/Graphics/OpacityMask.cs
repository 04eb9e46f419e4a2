using System.Runtime.Intrinsics;

namespace Tovari.Engine;

/// <summary>One bit for each pixel of a picture: whether it is at least half opaque. That is enough for hit tests.</summary>
internal sealed class OpacityMask
{
    private const int Step = 8;

    private readonly byte[] bits;

    public OpacityMask(ReadOnlySpan<uint> pixels)
    {
        bits = new byte[(pixels.Length + Step - 1) / Step];
        var whole = pixels.Length / Step;
        // Half opaque means that the highest bit of a pixel is set.
        for (var i = 0; i < whole; i++)
            bits[i] = (byte)Vector256.Create(pixels.Slice(i * Step, Step)).ExtractMostSignificantBits();
        for (var i = whole * Step; i < pixels.Length; i++)
            bits[whole] |= (byte)(pixels[i] >> 31 << i % Step);
    }

    public bool this[int index] => (bits[index / Step] >> index % Step & 1) != 0;
}
