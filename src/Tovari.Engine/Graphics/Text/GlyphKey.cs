namespace Tovari.Engine;

/// <summary>Identifies a drawn letter by its glyph, font size in half pixels, outline width in quarter pixels, and style.</summary>
internal readonly record struct GlyphKey(ushort Face, ushort Id, ushort HalfPixels, byte OutlineQuarters, bool Embolden, bool Slant);
