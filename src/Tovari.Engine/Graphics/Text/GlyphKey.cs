namespace Tovari.Engine;

/// <summary>Identifies a drawn letter by its glyph, size, outline and style.</summary>
internal readonly record struct GlyphKey(ushort Face, ushort Id, ushort HalfPixels, byte OutlineQuarters, bool Embolden, bool Slant);
