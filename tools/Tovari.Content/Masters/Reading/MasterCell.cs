using Tovari.Engine;

namespace Tovari.Content;

/// <summary>One value as it is written, and where; the field's name stands elsewhere in the same file.</summary>
internal sealed record MasterCell(string Text, SourcePlace Place, SourcePlace FieldPlace);
