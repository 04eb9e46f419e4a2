using SkiaSharp;

namespace Tovari.Engine;

/// <summary>One style of an installed font. Measures are shares of the font size.</summary>
internal sealed class FontFace(SKTypeface typeface)
{
    public const int Regular = (int)SKFontStyleWeight.Normal;
    public const int Bold = (int)SKFontStyleWeight.Bold;

    private static int lastNumber;

    private readonly Lock gate = new();

    // Without hinting a letter has the same shape at every size, and its advance simply grows.
    private readonly SKFont font = new(typeface) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
    private readonly ushort[] one = new ushort[1];

    /// <summary>Tells the faces apart in short keys.</summary>
    public ushort Number { get; } = (ushort)Interlocked.Increment(ref lastNumber);

    public string Family { get; } = typeface.FamilyName;

    /// <summary>Thickness of the strokes, from 100 to 900.</summary>
    public int Weight { get; } = typeface.FontWeight;

    public bool IsBold => Weight > (Regular + Bold) / 2;

    public bool IsItalic { get; } = typeface.FontSlant != SKFontStyleSlant.Upright;

    /// <summary>Fonts of coloured pictures have letters without a shape.</summary>
    public static bool HasShapes(SKTypeface typeface)
        => typeface.GetTableTags().Any(t => t is 0x676c7966 /* glyf */ or 0x43464620 /* CFF */ or 0x43464632 /* CFF2 */);

    /// <summary>0 when the face lacks the character.</summary>
    public ushort GlyphOf(int codePoint)
    {
        lock (gate)
            return font.GetGlyph(codePoint);
    }

    public float AdvanceOf(ushort glyph)
    {
        lock (gate)
        {
            // At this size an advance is a whole number; what the library adds to it is rounding.
            font.Size = typeface.UnitsPerEm;
            one[0] = glyph;
            return MathF.Round(font.MeasureText(one)) / typeface.UnitsPerEm;
        }
    }

    /// <summary>The letter's shape with its origin on the base line at 0,0 and y downwards; null when it is blank.</summary>
    public SKPath? ShapeOf(ushort glyph, float size, bool embolden, bool slant)
    {
        lock (gate)
        {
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
}
