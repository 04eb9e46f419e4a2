namespace Tovari.Walkthrough;

/// <summary>What a player would have seen from the first to the last frame.</summary>
/// <param name="Area">Where the picture changed.</param>
/// <param name="Row">Frames before it, in it and after it.</param>
internal sealed record Finding(string Kind, Frame First, Frame Last, TileArea Area, IReadOnlyList<Frame> Row);
