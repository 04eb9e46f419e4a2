/*
 * Turns schema text into tokens on demand: each call of ReadToken skips blanks and comments, then
 * picks the token kind by the first character. The position only moves forward, and at the end of
 * the text further calls keep returning an End token. Unclosed comments and texts throw a
 * SchemaException at the place where they start.
 */
using System.Text;

namespace Tovari.Schema.Parsing;

/// <summary>Splits schema text into tokens. Comments are skipped, but those that start with "///" document the next token.</summary>
internal sealed class Scanner(string text)
{
    private readonly StringBuilder documentation = new();
    private int position;

    public Token ReadToken()
    {
        // Without this, a token would also carry the documentation of the tokens before it.
        documentation.Clear();
        SkipBlanksAndComments();
        var start = position;
        if (start == text.Length)
            return CreateToken(TokenKind.End, start);

        var first = text[position++];
        if (first == '"')
            return ReadText(start);
        // Dots belong to the word, so a qualified name such as "Game.Items" is one token.
        if (char.IsLetter(first) || first == '_')
            return ReadWhile(TokenKind.Word, start, c => char.IsLetterOrDigit(c) || c == '_' || c == '.');
        // Letters are included so that "12ab" stays one token, which the parser can reject as a
        // whole.
        if (char.IsDigit(first) || first is '-' or '+')
            return ReadWhile(TokenKind.Number, start, c => char.IsLetterOrDigit(c) || c == '.');
        return CreateToken(TokenKind.Sign, start);
    }

    private void SkipBlanksAndComments()
    {
        while (position < text.Length)
        {
            if (char.IsWhiteSpace(text[position]))
                position++;
            else if (StartsWith("///"))
                documentation.Append(documentation.Length > 0 ? "\n" : "").Append(ReadRestOfLine().Substring(3).Trim());
            else if (StartsWith("//"))
                ReadRestOfLine();
            else if (StartsWith("/*"))
                SkipBlockComment();
            else
                return;
        }
    }

    private void SkipBlockComment()
    {
        var end = text.IndexOf("*/", position + 2, StringComparison.Ordinal);
        if (end < 0)
            throw new SchemaException("This comment isn't closed with */.", position);
        position = end + 2;
    }

    private string ReadRestOfLine()
    {
        var start = position;
        var end = text.IndexOf('\n', start);
        // The line break stays unread; the caller's loop skips it as white space.
        position = end < 0 ? text.Length : end;
        return text.Substring(start, position - start);
    }

    private Token ReadText(int start)
    {
        // There are no escape sequences: the next quotation mark ends the text, even on a later
        // line. The token's text excludes both marks, but its position is that of the opening one.
        var end = text.IndexOf('"', position);
        if (end < 0)
            throw new SchemaException("This text has no closing quotation mark.", start);
        position = end + 1;
        return new Token(TokenKind.Text, text.Substring(start + 1, end - start - 1), start, documentation.ToString());
    }

    private Token ReadWhile(TokenKind kind, int start, Func<char, bool> belongs)
    {
        while (position < text.Length && belongs(text[position]))
            position++;
        return CreateToken(kind, start);
    }

    private Token CreateToken(TokenKind kind, int start) =>
        new(kind, text.Substring(start, position - start), start, documentation.ToString());

    private bool StartsWith(string start) => string.CompareOrdinal(text, position, start, 0, start.Length) == 0;
}
