/*
 * Sorts the tokens of a schema file by what they hold.
 */
namespace Tovari.Schema.Parsing;

internal enum TokenKind
{
    Word,
    Number,
    Text,
    Sign,
    End,
}
