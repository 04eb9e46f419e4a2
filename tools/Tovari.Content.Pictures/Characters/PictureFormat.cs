namespace Tovari.Content;

/// <summary>The size in pixels, the shape and the contents of a picture of a character or background.</summary>
internal sealed record PictureFormat(int Width, int Height)
{
    /// <summary>Whether the picture shows the head instead of the whole drawing.</summary>
    public bool ShowsOnlyHead { get; init; }

    /// <summary>Name of the part to draw behind the character; null for none.</summary>
    public string? Backdrop { get; init; }

    public bool IsRound { get; init; }
}
