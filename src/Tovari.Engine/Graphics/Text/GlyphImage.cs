using System.Numerics;

namespace Tovari.Engine;

/// <summary>A drawn letter on its page. In pixels, y upwards from the base line. A blank letter has no page.</summary>
internal readonly record struct GlyphImage(GlyphPage? Page, int Left, int Bottom, int Width, int Height, Vector2 UvTopLeft, Vector2 UvBottomRight);
