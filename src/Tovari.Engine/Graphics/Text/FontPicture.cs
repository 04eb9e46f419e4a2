namespace Tovari.Engine;

/// <summary>A picture that stands for a character. Measures are shares of the font size.</summary>
/// <param name="Left">From the pen to the picture's left edge.</param>
/// <param name="Bottom">From the foot of the line upwards.</param>
/// <param name="Tinted">Takes the colours of the text, as a white digit should; otherwise only their opacity.</param>
internal sealed record FontPicture(Sprite Sprite, float Left, float Bottom, float Width, float Height, bool Tinted);
