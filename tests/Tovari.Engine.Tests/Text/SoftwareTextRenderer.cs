using System.Numerics;
using SkiaSharp;

namespace Tovari.Engine.Tests;

/// <summary>Draws texts as a graphics device would, but in software: filtered textures, straight alpha, one quad after the other.</summary>
internal sealed class SoftwareTextRenderer(int width, int height, Color background)
{
    private readonly Vector4[] pixels = Enumerable.Repeat(ToVector(background.ToRgba32()), width * height).ToArray();

    /// <summary>Draws a text with its origin at x and y, in pixels from the top left corner.</summary>
    public void Draw(TextLayout text, float x, float y)
    {
        foreach (var batch in text.Batches)
        {
            for (var i = 0; i < batch.Vertices.Length; i += 4)
                Draw(batch.Texture, batch.Vertices.Slice(i, 4), new Vector2(x, y), text.PixelsPerUnit);
        }
    }

    /// <summary>Returns the colour of a pixel with 8 bits per channel, as a screen shows it.</summary>
    public Color ColorAt(int x, int y)
    {
        var pixel = Vector4.Round(pixels[y * width + x] * 255) / 255;
        return new Color(pixel.X, pixel.Y, pixel.Z, pixel.W);
    }

    /// <summary>Returns the bounds of the pixels that differ from the background.</summary>
    public (int Left, int Top, int Right, int Bottom) GetPaintedBounds()
    {
        var (left, top, right, bottom) = (width, height, -1, -1);
        for (var i = 0; i < pixels.Length; i++)
        {
            var (x, y) = (i % width, i / width);
            if (ColorAt(x, y).ToRgba32() == background.ToRgba32())
                continue;
            (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x), Math.Max(bottom, y));
        }
        return (left, top, right, bottom);
    }

    /// <summary>Saves a PNG for visual inspection, in the folder "pictures" next to the test program.</summary>
    public void Save(string name)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        for (var i = 0; i < pixels.Length; i++)
        {
            var p = pixels[i] * 255;
            bitmap.SetPixel(i % width, i / width, new SKColor((byte)p.X, (byte)p.Y, (byte)p.Z));
        }
        var folder = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "pictures")).FullName;
        using var file = File.Create(Path.Combine(folder, name));
        bitmap.Encode(file, SKEncodedImageFormat.Png, 100);
    }

    private void Draw(Texture texture, ReadOnlySpan<Vertex> quad, Vector2 origin, float pixelsPerUnit)
    {
        // Converts units, with y upwards, to pixels, with y downwards. The second corner is the top left one, the last the bottom right one.
        var from = origin + new Vector2(quad[1].Position.X, -quad[1].Position.Y) * pixelsPerUnit;
        var to = origin + new Vector2(quad[3].Position.X, -quad[3].Position.Y) * pixelsPerUnit;
        for (var y = Math.Max(0, (int)MathF.Ceiling(from.Y - 0.5f)); y < height && y + 0.5f < to.Y; y++)
        {
            for (var x = Math.Max(0, (int)MathF.Ceiling(from.X - 0.5f)); x < width && x + 0.5f < to.X; x++)
            {
                var share = (new Vector2(x + 0.5f, y + 0.5f) - from) / (to - from);
                var tint = Vector4.Lerp(ToVector(quad[1].Rgba), ToVector(quad[0].Rgba), share.Y);
                var source = Sample(texture, quad[1].Uv + (quad[3].Uv - quad[1].Uv) * share) * tint;
                ref var target = ref pixels[y * width + x];
                target = Vector4.Lerp(target, source with { W = 1 }, source.W);
            }
        }
    }

    /// <summary>Returns the colour at a texture coordinate, interpolated between the four nearest texels.</summary>
    private static Vector4 Sample(Texture texture, Vector2 uv)
    {
        // Half a texel is subtracted because the colour of a texel applies to its centre.
        var place = uv * new Vector2(texture.Width, texture.Height) - new Vector2(0.5f);
        var (x, y) = ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
        var upper = Vector4.Lerp(GetTexel(texture, x, y), GetTexel(texture, x + 1, y), place.X - x);
        var lower = Vector4.Lerp(GetTexel(texture, x, y + 1), GetTexel(texture, x + 1, y + 1), place.X - x);
        return Vector4.Lerp(upper, lower, place.Y - y);
    }

    private static Vector4 GetTexel(Texture texture, int x, int y)
    {
        var at = (Math.Clamp(y, 0, texture.Height - 1) * texture.Width + Math.Clamp(x, 0, texture.Width - 1)) * 4;
        return ToVector(BitConverter.ToUInt32(texture.Pixels, at));
    }

    private static Vector4 ToVector(uint rgba) => new Vector4(rgba & 0xff, rgba >> 8 & 0xff, rgba >> 16 & 0xff, rgba >> 24) / 255;
}
