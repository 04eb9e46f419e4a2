using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>An object and the part of the screen on which it can be seen.</summary>
/// <param name="Hidden">Why a player can't see it; null when he can.</param>
internal sealed record VisibilityResult(SceneObject Object, PixelBox Box, string? Hidden);
