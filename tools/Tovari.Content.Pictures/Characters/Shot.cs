namespace Tovari.Content;

/// <summary>A picture to take of a character, in pixels.</summary>
internal sealed record Shot(int Width, int Height)
{
    /// <summary>The head alone, wherever it is; else the whole card.</summary>
    public bool IsHead { get; init; }

    /// <summary>A part to draw behind all else.</summary>
    public string? Backdrop { get; init; }

    public bool IsRound { get; init; }
}
