namespace Tovari.Content;

/// <summary>The size of a character's picture in pixels, and the parts that the picture shows.</summary>
internal sealed record PictureFormat(int Width, int Height)
{
    /// <summary>Whether the picture shows the head instead of the whole card.</summary>
    public bool ShowsOnlyHead { get; init; }

    /// <summary>The part to draw behind the character; null for none.</summary>
    public string? Backdrop { get; init; }

    public bool IsRound { get; init; }
}
