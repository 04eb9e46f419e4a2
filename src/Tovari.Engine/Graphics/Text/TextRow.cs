namespace Tovari.Engine;

/// <summary>A line while it is being broken: letters from <see cref="First"/> up to, not including, <see cref="End"/>.</summary>
/// <param name="Width">As a share of the font size; blanks that hang over the end of a wrapped line don't count.</param>
/// <param name="Wraps">The text goes on below without an end of line in it.</param>
internal readonly record struct TextRow(int First, int End, float Width, bool Wraps);
