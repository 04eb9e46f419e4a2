using System.Numerics;

namespace Tovari.Engine;

/// <param name="Position">Pixels from the bottom left of the screen.</param>
/// <param name="Delta">The way since the last frame.</param>
/// <param name="IsSimulated">
/// One of the two fingers that stand for the wheel or a drag with Control. They pinch the field, but press no buttons.
/// </param>
public readonly record struct Touch(int Id, Vector2 Position, TouchPhase Phase, Vector2 Delta = default, bool IsSimulated = false);
