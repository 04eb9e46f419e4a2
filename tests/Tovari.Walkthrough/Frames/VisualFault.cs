namespace Tovari.Walkthrough;

/// <summary>A visual fault. A flash is visible from <c>First</c> to <c>Last</c>. For other faults, both are the same frame.</summary>
/// <param name="Area">The part of the picture that changed.</param>
/// <param name="Frames">Frames before, during and after the fault.</param>
internal sealed record VisualFault(string Kind, Frame First, Frame Last, TileArea Area, IReadOnlyList<Frame> Frames);
