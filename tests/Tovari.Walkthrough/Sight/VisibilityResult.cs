using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>An object and the area of the screen that it occupies.</summary>
/// <param name="HiddenReason">The reason why the object isn't on the screen; null if it is.</param>
internal sealed record VisibilityResult(SceneObject Object, PixelBox Box, string? HiddenReason);
