namespace Tovari.Engine;

/// <summary>The image of a character in a font: a letter of a face, or a picture.</summary>
/// <param name="Advance">Relative to the font size.</param>
/// <param name="Embolden">Whether the letter must be thickened, because the font has no bold style.</param>
internal sealed record Glyph(FontFace Face, ushort Id, float Advance, bool Embolden, FontPicture? Picture = null);
