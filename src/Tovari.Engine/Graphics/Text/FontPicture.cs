namespace Tovari.Engine;

/// <summary>A picture that replaces a character. Measures are relative to the font size.</summary>
/// <param name="Left">Distance from the letter's position to the picture's left edge.</param>
/// <param name="Bottom">Height above the bottom of the line.</param>
/// <param name="Tinted">Whether the picture takes the colours of the text, for example a white digit. Otherwise it takes only their opacity.</param>
internal sealed record FontPicture(Sprite Sprite, float Left, float Bottom, float Width, float Height, bool Tinted);
