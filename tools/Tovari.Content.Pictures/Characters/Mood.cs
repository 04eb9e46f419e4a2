namespace Tovari.Content;

/// <summary>
/// Faces of those who speak in stories. Calm is how their large picture looks; the others lie over it and hold only what differs.
/// </summary>
internal static class Mood
{
    public const string Calm = "calm";

    public static readonly string[] Others = ["glad", "worry", "angry", "shout"];

    /// <summary>Those of a card in a battle: after a victory, after a defeat, and while it throws its skill.</summary>
    public static readonly string[] OfBattles = ["glad", "worry", "shout"];

    /// <summary>Pixels around a difference, so that no seam shows where the picture is scaled.</summary>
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
