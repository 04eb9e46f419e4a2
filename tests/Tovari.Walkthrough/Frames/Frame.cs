namespace Tovari.Walkthrough;

/// <summary>
/// A drawn frame at reduced size. Frames are compared by the mean colours of their tiles, which hardly change when a thin line moves by half a
/// pixel.
/// </summary>
internal sealed class Frame
{
    /// <summary>Width and height of a tile, in pixels of the reduced frame.</summary>
    public const int TileSize = 4;

    /// <summary>
    /// Largest difference of colours that doesn't count as a change. Slow fades and the shadows of clouds cause such small differences only in some
    /// frames, which would look like stuttering.
    /// </summary>
    private const int MaxIgnoredDifference = 3;

    /// <summary>The mean red, green and blue of each tile.</summary>
    private readonly byte[] colors;

    /// <param name="pixels">The pixels, the bottom row first.</param>
    public Frame(int number, uint[] pixels, int width, Frame? last = null)
    {
        (Number, Pixels, Width) = (number, pixels, width);
        Columns = width / TileSize;
        colors = last != null && last.Width == width && last.Pixels.AsSpan().SequenceEqual(pixels) ? last.colors : GetMeanColors();
        if (last != null && last.TileCount == TileCount && !HasSameColors(last))
            ChangedTileCount = Enumerable.Range(0, TileCount).Count(tile => GetDifference(last, tile) > MaxIgnoredDifference);
    }

    public int Number { get; }

    /// <summary>Number of tiles that have changed since the last frame.</summary>
    public int ChangedTileCount { get; }

    /// <summary>Whether the player touches the screen, uses the left mouse button, types or scrolls in this frame.</summary>
    public bool HasPlayerInput { get; init; }

    /// <summary>Whether a loading indicator is active.</summary>
    public bool IsLoading { get; init; }

    /// <summary>The step of the walk in this frame, as messages show it.</summary>
    public string StepLocation { get; init; } = "";

    public uint[] Pixels { get; }

    public int Width { get; }

    public int Columns { get; }

    public int Rows => TileCount / Columns;

    public int TileCount => colors.Length / 3;

    /// <summary>Whether the other frame follows directly and has the same size.</summary>
    public bool IsDirectlyBefore(Frame next) => (Number + 1, Width, TileCount) == (next.Number, next.Width, next.TileCount);

    // Only works for consecutive frames: the constructor reuses the last frame's array if all pixels are equal.
    public bool HasSameColors(Frame other) => colors == other.colors;

    /// <summary>Returns how much the colour of a tile differs between the two frames, 0 to 255.</summary>
    public int GetDifference(Frame other, int tile)
    {
        var (maxDifference, firstIndex) = (0, tile * 3);
        for (var i = firstIndex; i < firstIndex + 3; i++)
            maxDifference = Math.Max(maxDifference, Math.Abs(colors[i] - other.colors[i]));
        return maxDifference;
    }

    public bool IsBlack(int tile) => colors.AsSpan(tile * 3, 3).IndexOfAnyExcept((byte)0) < 0;

    /// <summary>
    /// Returns the correlation coefficient of the colours: 1 if the frames differ only in brightness and contrast, and about 0 if they have nothing
    /// in common.
    /// </summary>
    public double GetSimilarity(Frame other)
    {
        var (mean, otherMean) = (colors.Average(static c => c), other.colors.Average(static c => c));
        var (covariance, variance, otherVariance) = (0.0, 0.0, 0.0);
        for (var i = 0; i < colors.Length; i++)
        {
            var (deviation, otherDeviation) = (colors[i] - mean, other.colors[i] - otherMean);
            (covariance, variance, otherVariance) = (covariance + deviation * otherDeviation, variance + deviation * deviation, otherVariance + otherDeviation * otherDeviation);
        }
        return variance * otherVariance == 0 ? 0 : covariance / Math.Sqrt(variance * otherVariance);
    }

    private byte[] GetMeanColors()
    {
        var meanColors = new byte[Columns * (Pixels.Length / Width / TileSize) * 3];
        for (var tile = 0; tile < meanColors.Length / 3; tile++)
        {
            var (corner, red, green, blue) = (tile / Columns * TileSize * Width + tile % Columns * TileSize, 0u, 0u, 0u);
            for (var y = 0; y < TileSize; y++)
            {
                foreach (var pixel in Pixels.AsSpan(corner + y * Width, TileSize))
                    (red, green, blue) = (red + (pixel & 255), green + (pixel >> 8 & 255), blue + (pixel >> 16 & 255));
            }
            const int count = TileSize * TileSize;
            (meanColors[tile * 3], meanColors[tile * 3 + 1], meanColors[tile * 3 + 2]) = ((byte)(red / count), (byte)(green / count), (byte)(blue / count));
        }
        return meanColors;
    }
}
