using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The text of a value with its position, and the position of the field's name in the same file.</summary>
internal sealed record MasterCell(string Text, SourcePlace Place, SourcePlace FieldPlace);
