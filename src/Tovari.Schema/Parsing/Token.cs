namespace Tovari.Schema.Parsing;

/// <summary>A word, sign or other token of a schema file, with the documentation lines above it.</summary>
internal readonly record struct Token(TokenKind Kind, string Text, int Position, string Documentation);
