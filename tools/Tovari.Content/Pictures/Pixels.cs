/*
 * Copies bitmaps into flat byte arrays, recolours the clear pixels around visible ones and encodes
 * such arrays as PNG. ToPng and Bleed expect four bytes per pixel, RGBA, row after row without
 * gaps. Bleed changes the array it is given, so its effect reaches a PNG only if it runs before
 * ToPng.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tovari.Content;

/// <summary>Work on straight RGBA pixels.</summary>
internal static class Pixels
{
    /// <summary>
    /// Each step widens the coloured rim by one pixel.
    /// </summary>
    private const int BleedSteps = 3;

    public static byte[] ToStraight(SKBitmap bitmap)
    {
        // Only the alpha type changes; the bytes keep the bitmap's own colour type.
        var info = bitmap.Info.WithAlphaType(SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        // Skia writes through a raw address, so the garbage collector must not move the array
        // meanwhile.
        var pinned = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            using var pixmap = bitmap.PeekPixels();
            pixmap.ReadPixels(info, pinned.AddrOfPinnedObject(), info.RowBytes);
        }
        finally
        {
            pinned.Free();
        }
        return pixels;
    }

    public static byte[] ToPng(byte[] pixels, int width, int height)
    {
        var pinned = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
            using var pixmap = new SKPixmap(info, pinned.AddrOfPinnedObject());
            using var data = pixmap.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.AllFilters, 7));
            return data?.ToArray() ?? throw new InvalidDataException("The picture can't be written");
        }
        finally
        {
            pinned.Free();
        }
    }

    /// <summary>
    /// Gives clear pixels the colour of their visible neighbours. Filtering mixes them in at every edge, and black ones
    /// would show as a dark seam.
    /// </summary>
    public static void Bleed(byte[] pixels, int width, int height)
    {
        var rgba = MemoryMarshal.Cast<byte, uint>(pixels.AsSpan());
        var filled = new bool[rgba.Length];
        // Read as a little-endian number, a pixel has its alpha in the top byte.
        for (var i = 0; i < filled.Length; i++)
            filled[i] = rgba[i] >> 24 != 0;
        var edge = new List<(int At, uint Color)>();
        for (var step = 0; step < BleedSteps; step++)
        {
            edge.Clear();
            // The finds are collected first and written afterwards. Written at once, a colour
            // would run along the whole row within one step.
            for (var i = 0; i < filled.Length; i++)
            {
                if (!filled[i] && FindNeighbour(filled, i, width) is >= 0 and var from)
                    edge.Add((i, rgba[from] & 0xffffff));
            }
            foreach (var (at, color) in edge)
            {
                // The mask has removed the alpha, so the pixel takes the colour but stays clear.
                rgba[at] = color;
                filled[at] = true;
            }
        }
    }

    /// <summary>
    /// Tries left, right, above and below, and returns -1 if none is filled. The tests of x keep a
    /// row's end from touching the next row's start.
    /// </summary>
    private static int FindNeighbour(bool[] filled, int at, int width)
    {
        var x = at % width;
        if (x > 0 && filled[at - 1])
            return at - 1;
        if (x < width - 1 && filled[at + 1])
            return at + 1;
        if (at >= width && filled[at - width])
            return at - width;
        return at + width < filled.Length && filled[at + width] ? at + width : -1;
    }
}
