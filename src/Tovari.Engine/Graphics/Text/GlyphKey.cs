namespace Tovari.Engine;

/// <summary>A drawn letter: which, how large, how thick its outline, and how it was bent.</summary>
internal readonly record struct GlyphKey(ushort Face, ushort Id, ushort HalfPixels, byte OutlineQuarters, bool Embolden, bool Slant);
