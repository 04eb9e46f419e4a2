using System.Numerics;

namespace Tovari.Engine;

/// <summary>A drawn letter. Left and bottom are in pixels from its origin on the base line, y upwards. A blank letter has no page.</summary>
internal readonly record struct GlyphImage(GlyphPage? Page, int Left, int Bottom, int Width, int Height, Vector2 UvTopLeft, Vector2 UvBottomRight);
