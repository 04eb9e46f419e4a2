using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tovari.Content;

/// <summary>Methods for RGBA pixels with straight alpha.</summary>
internal static class Pixels
{
    /// <summary>
    /// How far colours spread into transparent areas, in pixels. More than one, because a pixel of a mipmap covers several pixels of the texture.
    /// </summary>
    private const int BleedSteps = 16;

    public static byte[] ToStraightAlpha(SKBitmap bitmap)
    {
        var info = new SKImageInfo(bitmap.Width, bitmap.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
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

    /// <param name="isKept">Whether the PNG is kept. Temporary ones are compressed less, which is faster.</param>
    public static byte[] ToPng(byte[] pixels, int width, int height, bool isKept = true)
    {
        var pinned = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
            using var pixmap = new SKPixmap(info, pinned.AddrOfPinnedObject());
            using var data = pixmap.Encode(isKept ? new SKPngEncoderOptions(SKPngEncoderFilterFlags.AllFilters, 7) : new SKPngEncoderOptions(SKPngEncoderFilterFlags.NoFilters, 1));
            return data?.ToArray() ?? throw new InvalidDataException("The picture can't be encoded as PNG");
        }
        finally
        {
            pinned.Free();
        }
    }

    /// <summary>
    /// Gives transparent pixels the colour of the closest visible pixel, up to 16 pixels away. Texture filtering mixes the pixels on both sides of an
    /// edge, so transparent black would cause a dark seam.
    /// </summary>
    public static void SpreadColors(byte[] pixels, int width, int height)
    {
        var rgba = MemoryMarshal.Cast<byte, uint>(pixels.AsSpan());
        var filled = new bool[rgba.Length];
        for (var i = 0; i < filled.Length; i++)
            filled[i] = rgba[i] >> 24 != 0;
        var edge = new List<int>();
        for (var i = 0; i < filled.Length; i++)
        {
            if (filled[i] && HasUnfilledNeighbour(filled, i, width))
                edge.Add(i);
        }
        for (var step = 0; step < BleedSteps && edge.Count > 0; step++)
            edge = ExtendByOnePixel(edge, rgba, filled, width);
    }

    /// <summary>Extends the colours by one pixel and returns the new edge.</summary>
    private static List<int> ExtendByOnePixel(List<int> edge, Span<uint> rgba, bool[] filled, int width)
    {
        var next = new List<int>(edge.Count);
        foreach (var from in edge)
        {
            foreach (var to in GetNeighbours(from, width, filled.Length))
            {
                if (to < 0 || filled[to])
                    continue;
                rgba[to] = rgba[from] & 0xffffff;
                filled[to] = true;
                next.Add(to);
            }
        }
        return next;
    }

    private static bool HasUnfilledNeighbour(bool[] filled, int at, int width)
    {
        foreach (var to in GetNeighbours(at, width, filled.Length))
        {
            if (to >= 0 && !filled[to])
                return true;
        }
        return false;
    }

    /// <summary>Returns the indices of the pixels to the left, right, above and below; negative outside the picture.</summary>
    private static NeighbourIndices GetNeighbours(int at, int width, int count)
    {
        var x = at % width;
        var places = new NeighbourIndices();
        places[0] = x > 0 ? at - 1 : -1;
        places[1] = x < width - 1 ? at + 1 : -1;
        places[2] = at - width;
        places[3] = at + width < count ? at + width : -1;
        return places;
    }

    [System.Runtime.CompilerServices.InlineArray(4)]
    private struct NeighbourIndices
    {
        private int first;
    }
}
