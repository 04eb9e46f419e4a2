namespace Tovari.Content;

/// <summary>
/// The moods of characters in stories and battles. The calm picture is complete.
/// The pictures of other moods are drawn over it and contain only the differences.
/// </summary>
internal static class Mood
{
    public const string Calm = "calm";

    public static readonly string[] Others = ["glad", "worry", "angry", "shout"];

    /// <summary>The moods of a card in battles: after a victory, after a defeat, and while it uses its skill.</summary>
    public static readonly string[] OfBattles = ["glad", "worry", "shout"];

    /// <summary>Pixels added around each difference, so that no seam is visible when the picture is scaled.</summary>
    private const int Margin = 2;

    public static DrawnPicture Difference(DrawnPicture calm, DrawnPicture other)
    {
        var pixels = new byte[other.Pixels.Length];
        for (var y = 0; y < calm.Height; y++)
        {
            for (var x = 0; x < calm.Width; x++)
            {
                var i = (y * calm.Width + x) * 4;
                if (calm.Pixels.AsSpan(i, 4).SequenceEqual(other.Pixels.AsSpan(i, 4)))
                    continue;
                for (var row = Math.Max(0, y - Margin); row <= Math.Min(calm.Height - 1, y + Margin); row++)
                {
                    var (from, to) = (row * calm.Width + Math.Max(0, x - Margin), row * calm.Width + Math.Min(calm.Width - 1, x + Margin) + 1);
                    other.Pixels.AsSpan(from * 4, (to - from) * 4).CopyTo(pixels.AsSpan(from * 4));
                }
            }
        }
        return other with { Pixels = pixels };
    }
}
