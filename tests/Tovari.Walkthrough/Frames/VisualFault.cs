namespace Tovari.Walkthrough;

/// <summary>A visual fault, such as a flash, that was visible from the first to the last frame.</summary>
/// <param name="Area">The part of the picture that changed.</param>
/// <param name="Frames">Frames before, during and after the fault.</param>
internal sealed record VisualFault(string Kind, Frame First, Frame Last, TileArea Area, IReadOnlyList<Frame> Frames);
