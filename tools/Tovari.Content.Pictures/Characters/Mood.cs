namespace Tovari.Content;

/// <summary>
/// The moods of characters. The calm picture is complete.
/// The pictures of other moods are drawn over it and contain only the differences.
/// </summary>
internal static class Mood
{
    public const string Calm = "calm";

    public static readonly string[] AllExceptCalm = ["glad", "worry", "angry", "shout"];

    /// <summary>The moods for which cards have pictures, such as "worry" after a defeat and "shout" while using a skill.</summary>
    public static readonly string[] CardMoods = ["glad", "worry", "shout"];

    /// <summary>Pixels added around each difference, so that no seam is visible when the picture is scaled.</summary>
    private const int Margin = 2;

    /// <summary>Returns only those pixels of the second picture that differ from the first, with a margin around them.</summary>
    public static DrawnPicture GetDifference(DrawnPicture neutral, DrawnPicture other)
    {
        var pixels = new byte[other.Pixels.Length];
        for (var y = 0; y < neutral.Height; y++)
        {
            for (var x = 0; x < neutral.Width; x++)
            {
                var i = (y * neutral.Width + x) * 4;
                if (neutral.Pixels.AsSpan(i, 4).SequenceEqual(other.Pixels.AsSpan(i, 4)))
                    continue;
                for (var row = Math.Max(0, y - Margin); row <= Math.Min(neutral.Height - 1, y + Margin); row++)
                {
                    var (from, to) = (row * neutral.Width + Math.Max(0, x - Margin), row * neutral.Width + Math.Min(neutral.Width - 1, x + Margin) + 1);
                    other.Pixels.AsSpan(from * 4, (to - from) * 4).CopyTo(pixels.AsSpan(from * 4));
                }
            }
        }
        return other with { Pixels = pixels };
    }
}
