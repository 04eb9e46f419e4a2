using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The text of a value, its position, and the position of the field's name. A computed value has the position of its record.</summary>
internal sealed record MasterCell(string Text, SourcePlace Place, SourcePlace FieldPlace);
