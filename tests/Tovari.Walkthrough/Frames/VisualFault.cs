namespace Tovari.Walkthrough;

/// <summary>A visual fault. A flash lasts from <c>First</c> to <c>Last</c>. For other faults, both are the same frame.</summary>
/// <param name="Kind">"flash", "hole" (an area turns black), "shade" (the brightness changes suddenly) or "stutter".</param>
/// <param name="Area">The part of the picture that changed.</param>
/// <param name="Frames">Up to seven frames in and around the fault, for the saved picture.</param>
internal sealed record VisualFault(string Kind, Frame First, Frame Last, TileArea Area, IReadOnlyList<Frame> Frames);
