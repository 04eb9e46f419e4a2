using System.Runtime.InteropServices;
using System.Text;

namespace Tovari.Engine;

/// <summary>The first step of the layout: converts the text to letters with their advances.</summary>
public sealed partial class TextLayout
{
    /// <summary>Relative size of subscript and superscript letters.</summary>
    private const float SmallLetterScale = 0.6f;

    /// <summary>Longer texts are cut off with "…". Without a limit, the layout of a text from a server could take seconds.</summary>
    private const int MaxLetters = 20_000;

    private readonly List<Letter> letters = [];
    private readonly TextMarkup markupReader = new();

    /// <summary><see cref="letters"/> as a span, to read and change them without copying.</summary>
    private Span<Letter> Letters => CollectionsMarshal.AsSpan(letters);

    private void ReadLetters()
    {
        letters.Clear();
        markupReader.Reset();
        var font = Font ?? Font.Sans;
        var text = Text.AsSpan();
        for (var i = 0; i < text.Length;)
        {
            if (Markup && markupReader.Read(text, i) is > 0 and var tagLength)
            {
                i += tagLength;
                continue;
            }
            if (letters.Count == MaxLetters)
            {
                Add(font, i, '…');
                break;
            }

            // An unpaired surrogate becomes the replacement character.
            Rune.DecodeFromUtf16(text[i..], out var rune, out var units);
            // The line breaks \r\n and \r become \n.
            if (rune.Value != '\r' || i + 1 == text.Length || text[i + 1] != '\n')
                Add(font, i, rune.Value == '\r' ? '\n' : rune.Value);
            i += units;
        }
    }

    private void Add(Font font, int index, int codePoint)
    {
        var letter = new Letter { Index = index, CodePoint = codePoint, Tint = markupReader.Tint, LinkIndex = markupReader.LinkIndex, Styles = markupReader.Styles };
        if (Bold)
            letter.Styles |= FontStyles.Bold;
        if (Italic)
            letter.Styles |= FontStyles.Italic;
        if (codePoint != '\n')
        {
            letter.Glyph = font.GetGlyph(codePoint == '\t' ? ' ' : codePoint, letter.HasStyle(FontStyles.Bold));
            letter.Advance = letter.Glyph.Advance * GetScale(letter.Styles) + LetterSpacing;
        }
        letters.Add(letter);
    }

    private static float GetScale(FontStyles styles) => (styles & (FontStyles.Sub | FontStyles.Sup)) == 0 ? 1 : SmallLetterScale;
}
