namespace Tovari.Engine;

/// <summary>The letters of a line, from <see cref="First"/> up to, but not including, <see cref="End"/>.</summary>
/// <param name="Width">Relative to the font size, without the blanks at the end of a wrapped line.</param>
/// <param name="Wraps">Whether the line ends for lack of room, not at a line break or the end of the text.</param>
internal readonly record struct TextLineRange(int First, int End, float Width, bool Wraps);
