namespace Tovari.Walkthrough;

/// <summary>
/// A drawn frame in small. Frames are compared by the mean colours of their tiles, which don't flicker where a thin line glides by half a
/// pixel.
/// </summary>
internal sealed class Frame
{
    /// <summary>In pixels.</summary>
    public const int TileSize = 4;

    /// <summary>Slow fades and the shadows of clouds change the picture by a few shades, and not in every frame.</summary>
    private const int FewShades = 3;

    /// <summary>Red, green and blue, tile by tile.</summary>
    private readonly byte[] colors;

    /// <param name="pixels">From the bottom left on.</param>
    public Frame(int number, uint[] pixels, int width, Frame? last = null)
    {
        (Number, Pixels, Width) = (number, pixels, width);
        Columns = width / TileSize;
        colors = last != null && last.Width == width && last.Pixels.AsSpan().SequenceEqual(pixels) ? last.colors : Mix();
        if (last != null && last.Tiles == Tiles && !IsSame(last))
            Changes = Enumerable.Range(0, Tiles).Count(tile => Difference(last, tile) > FewShades);
    }

    public int Number { get; }

    /// <summary>How many tiles look otherwise than in the frame before.</summary>
    public int Changes { get; }

    /// <summary>Whether the player has a finger, a button or a key down.</summary>
    public bool IsTouched { get; init; }

    /// <summary>Whether the player sees the sign of a game that loads.</summary>
    public bool IsLoading { get; init; }

    /// <summary>The line of the walk.</summary>
    public string Line { get; init; } = "";

    public uint[] Pixels { get; }

    public int Width { get; }

    /// <summary>How many tiles lie side by side.</summary>
    public int Columns { get; }

    public int Rows => Tiles / Columns;

    public int Tiles => colors.Length / 3;

    /// <summary>Else frames are missing between them, or the window has another size.</summary>
    public bool IsBefore(Frame next) => (Number + 1, Width, Tiles) == (next.Number, next.Width, next.Tiles);

    public bool IsSame(Frame other) => colors == other.colors;

    /// <summary>Up to 255.</summary>
    public int Difference(Frame other, int tile)
    {
        var (most, at) = (0, tile * 3);
        for (var i = at; i < at + 3; i++)
            most = Math.Max(most, Math.Abs(colors[i] - other.colors[i]));
        return most;
    }

    public bool IsBlack(int tile) => colors.AsSpan(tile * 3, 3).IndexOfAnyExcept((byte)0) < 0;

    /// <summary>1 where both are the same but for light and contrast, and about 0 where they have nothing in common.</summary>
    public double FindLikeness(Frame other)
    {
        var (mean, otherMean) = (colors.Average(static c => c), other.colors.Average(static c => c));
        var (common, own, others) = (0.0, 0.0, 0.0);
        for (var i = 0; i < colors.Length; i++)
        {
            var (here, there) = (colors[i] - mean, other.colors[i] - otherMean);
            (common, own, others) = (common + here * there, own + here * here, others + there * there);
        }
        return own * others == 0 ? 0 : common / Math.Sqrt(own * others);
    }

    private byte[] Mix()
    {
        var mixed = new byte[Columns * (Pixels.Length / Width / TileSize) * 3];
        for (var tile = 0; tile < mixed.Length / 3; tile++)
        {
            var (corner, red, green, blue) = (tile / Columns * TileSize * Width + tile % Columns * TileSize, 0u, 0u, 0u);
            for (var y = 0; y < TileSize; y++)
            {
                foreach (var pixel in Pixels.AsSpan(corner + y * Width, TileSize))
                    (red, green, blue) = (red + (pixel & 255), green + (pixel >> 8 & 255), blue + (pixel >> 16 & 255));
            }
            const int count = TileSize * TileSize;
            (mixed[tile * 3], mixed[tile * 3 + 1], mixed[tile * 3 + 2]) = ((byte)(red / count), (byte)(green / count), (byte)(blue / count));
        }
        return mixed;
    }
}
