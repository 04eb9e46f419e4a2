using System.Numerics;

namespace Tovari.Content;

/// <summary>The picture of a sprite with its properties. The pixels are RGBA with straight alpha, in rows from the top.</summary>
public sealed record DrawnPicture(string Name, int Width, int Height, byte[] Pixels)
{
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>Pixels at left, bottom, right and top that keep their size when the sprite is stretched.</summary>
    public Vector4 Border { get; init; }

    /// <summary>Pixels per world unit.</summary>
    public float PixelsPerUnit { get; init; }

    /// <summary>Returns the picture with half the width and height: each pixel is the mean of four.</summary>
    internal DrawnPicture Halve()
    {
        var half = new byte[(Width / 2) * (Height / 2) * 4];
        for (var i = 0; i < half.Length; i += 4)
        {
            var (x, y) = (i / 4 % (Width / 2) * 2, i / 4 / (Width / 2) * 2);
            var sum = Vector4.Zero;
            foreach (var at in (ReadOnlySpan<int>)[y * Width + x, y * Width + x + 1, (y + 1) * Width + x, (y + 1) * Width + x + 1])
            {
                // Weighted by alpha, because the colour of transparent pixels has no meaning.
                var color = Pixels.AsSpan(at * 4, 4);
                sum += new Vector4(color[0], color[1], color[2], 1) * color[3];
            }
            for (var channel = 0; channel < 3 && sum.W > 0; channel++)
                half[i + channel] = (byte)MathF.Round(sum[channel] / sum.W);
            half[i + 3] = (byte)MathF.Round(sum.W / 4);
        }
        return this with { Width = Width / 2, Height = Height / 2, Pixels = half };
    }

    /// <summary>Returns the picture within a larger, transparent one.</summary>
    internal DrawnPicture ExtendCanvas(int width, int height, int left, int top)
    {
        var pixels = new byte[width * height * 4];
        for (var y = 0; y < Height; y++)
            Pixels.AsSpan(y * Width * 4, Width * 4).CopyTo(pixels.AsSpan(((top + y) * width + left) * 4));
        return this with { Width = width, Height = height, Pixels = pixels };
    }
}
