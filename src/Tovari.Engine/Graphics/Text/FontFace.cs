using System.Collections;
using SkiaSharp;

namespace Tovari.Engine;

/// <summary>
/// One style of an installed font. The style is only opened when it is needed, because each open style takes megabytes of memory.
/// </summary>
/// <param name="typeface">Describes the style. Can be disposed after this constructor.</param>
/// <param name="open">Returns the typeface of this style, or null if its file can't be opened any more.</param>
internal sealed class FontFace(SKTypeface typeface, Func<SKTypeface?> open)
{
    public const int RegularWeight = (int)SKFontStyleWeight.Normal;
    public const int BoldWeight = (int)SKFontStyleWeight.Bold;

    /// <summary>
    /// Number of characters that <see cref="HasCharacters"/> checks together. One block holds most alphabets, another one most emoji.
    /// </summary>
    private const int BlockSize = 0x1000;

    private static int lastNumber;

    private readonly Lock gate = new();

    private readonly int unitsPerEm = typeface.UnitsPerEm;
    private readonly ushort[] glyphBuffer = new ushort[1];

    /// <summary>For each checked block of characters: which of them the face has. The key is the first character of the block.</summary>
    private readonly Dictionary<int, BitArray> availableCharacters = [];

    private SKFont? openedFont;

    /// <summary>Identifies the face in a <see cref="GlyphKey"/>.</summary>
    public ushort Number { get; } = (ushort)Interlocked.Increment(ref lastNumber);

    public string Family { get; } = typeface.FamilyName;

    /// <summary>Thickness of the strokes: 400 for regular letters, 700 for bold ones.</summary>
    public int Weight { get; } = typeface.FontWeight;

    public bool IsBold => Weight > (RegularWeight + BoldWeight) / 2;

    public bool IsItalic { get; } = typeface.FontSlant != SKFontStyleSlant.Upright;

    private SKFont Font => openedFont ??= OpenFont();

    /// <summary>Whether the letters have outlines. The letters of many colour emoji fonts don't.</summary>
    public static bool HasOutlines(SKTypeface typeface)
        => typeface.GetTableTags().Any(t => t is 0x676c7966 /* glyf */ or 0x43464620 /* CFF */ or 0x43464632 /* CFF2 */);

    /// <summary>Returns 0 if the face lacks the character.</summary>
    public ushort GetGlyphId(int codePoint)
    {
        lock (gate)
            return Font.GetGlyph(codePoint);
    }

    /// <summary>
    /// Returns whether the face has all the characters. A face that wasn't open is closed again, because a search calls this for many faces. Caches
    /// the results for neighbouring characters, too: the next characters of a text are usually from the same script.
    /// </summary>
    public bool HasCharacters(string characters)
    {
        lock (gate)
        {
            var wasOpen = openedFont != null;
            var has = characters.EnumerateRunes().All(c => GetCharacterBlock(c.Value)[c.Value % BlockSize]);
            if (!wasOpen)
            {
                openedFont?.Dispose();
                openedFont = null;
            }
            return has;
        }
    }

    /// <summary>Returns the distance from this letter to the next one, relative to the font size.</summary>
    public float GetAdvance(ushort glyph)
    {
        lock (gate)
        {
            // At this size advances are whole numbers. Fractions are rounding errors of the library.
            Font.Size = unitsPerEm;
            glyphBuffer[0] = glyph;
            return MathF.Round(Font.MeasureText(glyphBuffer)) / unitsPerEm;
        }
    }

    /// <summary>Returns the outline of a letter, with its origin on the base line at 0,0 and y downwards. Null if it is blank.</summary>
    public SKPath? GetOutline(ushort glyph, float size, bool embolden, bool slant)
    {
        lock (gate)
        {
            var font = Font;
            font.Size = size;
            font.Embolden = embolden;
            font.SkewX = slant ? -0.2f : 0;
            var shape = font.GetGlyphPath(glyph);
            (font.Embolden, font.SkewX) = (false, 0);
            if (shape is { IsEmpty: false })
                return shape;
            shape?.Dispose();
            return null;
        }
    }

    /// <summary>Returns which characters the face has in the block that contains <paramref name="codePoint"/>, see <see cref="BlockSize"/>.</summary>
    private BitArray GetCharacterBlock(int codePoint)
    {
        var first = codePoint - codePoint % BlockSize;
        if (!availableCharacters.TryGetValue(first, out var has))
            availableCharacters.Add(first, has = new BitArray([.. Font.GetGlyphs([.. Enumerable.Range(first, BlockSize)]).Select(static glyph => glyph != 0)]));
        return has;
    }

    private SKFont OpenFont()
    {
        // The default font if the file can't be opened any more. SKFont keeps its own reference, so the typeface can be disposed.
        using var found = open() ?? SKTypeface.CreateDefault();
        // Without hinting, the shape of a letter is the same at every size, and its advance is proportional to the size.
        return new SKFont(found) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
    }
}
