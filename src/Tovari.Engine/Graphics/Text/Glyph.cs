namespace Tovari.Engine;

/// <summary>What a font shows for a character: a letter of a face, or a picture.</summary>
/// <param name="Advance">As a share of the font size.</param>
/// <param name="Embolden">The face has no bold style: thicken the letter.</param>
internal sealed record Glyph(FontFace Face, ushort Id, float Advance, bool Embolden, FontPicture? Picture = null);
