namespace Tovari.Schema.Parsing;

/// <summary>A mistake in a schema file, to be shown as a compile error at its position.</summary>
internal sealed class SchemaException(string message, int position) : Exception(message)
{
    public int Position { get; } = position;
}
