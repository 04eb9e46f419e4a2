using System.Collections;
using SkiaSharp;

namespace Tovari.Engine;

/// <summary>
/// One style of an installed font. Measures are shares of the font size. Its file is opened when the first letter is needed:
/// one file may hold ten styles of tens of thousands of letters, and each of them takes megabytes.
/// </summary>
/// <param name="typeface">Tells about the style and may be closed then.</param>
/// <param name="open">Opens the file at this style.</param>
internal sealed class FontFace(SKTypeface typeface, Func<SKTypeface?> open)
{
    public const int Regular = (int)SKFontStyleWeight.Normal;
    public const int Bold = (int)SKFontStyleWeight.Bold;

    /// <summary>All small alphabets together, or all pictures.</summary>
    private const int Neighbours = 0x1000;

    private static int lastNumber;

    private readonly Lock gate = new();

    private readonly int unitsPerEm = typeface.UnitsPerEm;
    private readonly ushort[] one = new ushort[1];
    private readonly Dictionary<int, BitArray> known = [];
    private SKFont? opened;

    /// <summary>Tells the faces apart in short keys.</summary>
    public ushort Number { get; } = (ushort)Interlocked.Increment(ref lastNumber);

    public string Family { get; } = typeface.FamilyName;

    /// <summary>Thickness of the strokes, from 100 to 900.</summary>
    public int Weight { get; } = typeface.FontWeight;

    public bool IsBold => Weight > (Regular + Bold) / 2;

    public bool IsItalic { get; } = typeface.FontSlant != SKFontStyleSlant.Upright;

    private SKFont Font => opened ??= Open();

    /// <summary>Fonts of coloured pictures have letters without a shape.</summary>
    public static bool HasShapes(SKTypeface typeface)
        => typeface.GetTableTags().Any(t => t is 0x676c7966 /* glyf */ or 0x43464620 /* CFF */ or 0x43464632 /* CFF2 */);

    /// <summary>0 when the face lacks the character.</summary>
    public ushort GlyphOf(int codePoint)
    {
        lock (gate)
            return Font.GetGlyph(codePoint);
    }

    /// <summary>
    /// Whether it has all the characters. Asking many faces leaves none of them open. To open them all takes half a second, so each notes
    /// at once what it has of the neighbours: a name in another script has many letters.
    /// </summary>
    public bool Has(string characters)
    {
        lock (gate)
        {
            var wasOpen = opened != null;
            var has = characters.EnumerateRunes().All(c => NeighboursOf(c.Value)[c.Value % Neighbours]);
            if (!wasOpen)
            {
                opened?.Dispose();
                opened = null;
            }
            return has;
        }
    }

    public float AdvanceOf(ushort glyph)
    {
        lock (gate)
        {
            // At this size an advance is a whole number; what the library adds to it is rounding.
            Font.Size = unitsPerEm;
            one[0] = glyph;
            return MathF.Round(Font.MeasureText(one)) / unitsPerEm;
        }
    }

    /// <summary>The letter's shape with its origin on the base line at 0,0 and y downwards; null when it is blank.</summary>
    public SKPath? ShapeOf(ushort glyph, float size, bool embolden, bool slant)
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

    /// <summary>Which characters it has among those that share all but the last digits of their number.</summary>
    private BitArray NeighboursOf(int codePoint)
    {
        var first = codePoint - codePoint % Neighbours;
        if (!known.TryGetValue(first, out var has))
            known.Add(first, has = new BitArray([.. Font.GetGlyphs([.. Enumerable.Range(first, Neighbours)]).Select(static glyph => glyph != 0)]));
        return has;
    }

    private SKFont Open()
    {
        using var found = open() ?? SKTypeface.CreateDefault();
        // Without hinting a letter has the same shape at every size, and its advance simply grows.
        return new SKFont(found) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
    }
}
