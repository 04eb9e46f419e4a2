using System.Numerics;

namespace Tovari.Engine;

/// <param name="Position">Pixels from the bottom left of the screen.</param>
/// <param name="Delta">Movement since the last frame, in pixels; 0 for a mouse button that isn't held.</param>
public readonly record struct Touch(int Id, Vector2 Position, TouchPhase Phase, Vector2 Delta = default);
