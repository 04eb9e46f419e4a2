namespace Tovari.Engine;

/// <summary>A line as it is shown. Start and length count UTF-16 units of the text, tags included.</summary>
/// <param name="X">Left end, measured from the origin of the text.</param>
/// <param name="Bottom">Foot of the line; it is as high as <see cref="TextLayout.ShownFontSize"/>.</param>
public readonly record struct TextLine(int Start, int Length, float X, float Bottom, float Width);
