namespace Tovari.Engine;

/// <summary>A line of a text. Start and length are in UTF-16 units of the text, including tags.</summary>
/// <param name="X">The left end, relative to the origin of the text.</param>
/// <param name="Bottom">The bottom of the line. Its top is higher by <see cref="TextLayout.ShownFontSize"/>.</param>
public readonly record struct TextLine(int Start, int Length, float X, float Bottom, float Width);
