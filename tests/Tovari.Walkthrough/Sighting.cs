using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>An object and the rectangle that it takes, in pixels from the bottom left of the screen.</summary>
/// <param name="Hidden">Why a player can't see it; null when he can.</param>
internal sealed record Sighting(SceneObject Object, Vector2 Min, Vector2 Max, string? Hidden)
{
    public Vector2 Middle => (Min + Max) / 2;
}
