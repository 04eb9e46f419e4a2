namespace Tovari.Schema.Parsing;

/// <summary>A word, number, text or sign of a schema file, with the documentation lines above it.</summary>
internal readonly record struct Token(TokenKind Kind, string Text, int Position, string Documentation);
