using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>An object and the part of the screen on which it is visible.</summary>
/// <param name="HiddenReason">The reason why a player can't see the object; null if he can.</param>
internal sealed record VisibilityResult(SceneObject Object, PixelBox Box, string? HiddenReason);
