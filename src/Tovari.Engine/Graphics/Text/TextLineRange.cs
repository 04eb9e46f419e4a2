namespace Tovari.Engine;

/// <summary>A line while it is being broken: letters from <see cref="First"/> up to, not including, <see cref="End"/>.</summary>
/// <param name="Width">Relative to the font size, without the blanks at the end of a wrapped line.</param>
/// <param name="Wraps">Whether the text continues in the next row without a line break in the text itself.</param>
internal readonly record struct TextLineRange(int First, int End, float Width, bool Wraps);
