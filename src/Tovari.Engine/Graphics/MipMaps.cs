namespace Tovari.Engine;

/// <summary>
/// Creates the smaller copies of a picture, each half as wide and high as the one before, down to one pixel. Done while the picture is decoded,
/// because the graphics device is slow at it with software rendering.
/// </summary>
internal static class MipMaps
{
    /// <summary>Writes the mipmaps after the picture.</summary>
    public static void Make(MipMappedImage picture)
    {
        var (width, height) = (picture.Width, picture.Height);
        var free = picture.PixelsOfAllLevels;
        while (width > 1 || height > 1)
        {
            ReadOnlySpan<uint> source = free[..(width * height)];
            var (halfWidth, halfHeight) = (Halve(width), Halve(height));
            free = free[source.Length..];
            Shrink(source, width, height, free[..(halfWidth * halfHeight)], halfWidth, halfHeight);
            (width, height) = (halfWidth, halfHeight);
        }
    }

    /// <summary>Returns the number of mipmaps, including the picture itself.</summary>
    public static int CountLevels(int width, int height) => int.Log2(Math.Max(width, height)) + 1;

    public static int CountBytesOfSmallerLevels(int width, int height)
    {
        var bytes = 0;
        while (width > 1 || height > 1)
        {
            (width, height) = (Halve(width), Halve(height));
            bytes += width * height * 4;
        }
        return bytes;
    }

    public static int Halve(int length) => Math.Max(length / 2, 1);

    private static void Shrink(ReadOnlySpan<uint> source, int width, int height, Span<uint> target, int halfWidth, int halfHeight)
    {
        for (var y = 0; y < halfHeight; y++)
        {
            var upper = source.Slice(y * 2 * width, width);
            var lower = height > 1 ? source.Slice((y * 2 + 1) * width, width) : upper;
            var row = target.Slice(y * halfWidth, halfWidth);
            for (var x = 0; x < row.Length; x++)
            {
                var (left, right) = (x * 2, Math.Min(x * 2 + 1, width - 1));
                row[x] = Average(upper[left], upper[right], lower[left], lower[right]);
            }
        }
    }

    /// <summary>Weights the colours by their alpha. Otherwise transparent pixels would darken the edges.</summary>
    private static uint Average(uint a, uint b, uint c, uint d)
    {
        if (a == b && b == c && c == d)
            return a;
        if ((a & b & c & d) >= 0xff000000)
            return AverageOpaque(a, b, c, d);
        var (aAlpha, bAlpha, cAlpha, dAlpha) = (a >> 24, b >> 24, c >> 24, d >> 24);
        var alpha = aAlpha + bAlpha + cAlpha + dAlpha;
        if (alpha == 0)
            return 0;
        return AverageChannel(0) | AverageChannel(8) << 8 | AverageChannel(16) << 16 | (alpha + 2) / 4 << 24;

        uint AverageChannel(int shift)
            => ((a >> shift & 255) * aAlpha + (b >> shift & 255) * bAlpha + (c >> shift & 255) * cAlpha + (d >> shift & 255) * dAlpha + alpha / 2) / alpha;
    }

    /// <summary>For opaque pixels, which have the same weight. Calculates two channels at once. Adding 2 to each sum rounds the average.</summary>
    private static uint AverageOpaque(uint a, uint b, uint c, uint d)
    {
        const uint twoChannelMask = 0x00ff00ff, rounding = 0x00020002;
        var even = (a & twoChannelMask) + (b & twoChannelMask) + (c & twoChannelMask) + (d & twoChannelMask) + rounding;
        var odd = (a >> 8 & twoChannelMask) + (b >> 8 & twoChannelMask) + (c >> 8 & twoChannelMask) + (d >> 8 & twoChannelMask) + rounding;
        return even >> 2 & twoChannelMask | (odd >> 2 & twoChannelMask) << 8;
    }
}
