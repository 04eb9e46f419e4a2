using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Creates the quads of one <see cref="TextPass"/>. Letters are placed on whole pixels from the text's origin, so that they aren't blurred.
/// </summary>
internal ref struct TextQuadBuilder
{
    /// <summary>
    /// Height of the base line above the bottom of the line, as usual for Japanese fonts. Relative to the font size, like the next five constants.
    /// </summary>
    private const float Descent = 0.12f;

    /// <summary>Height above the base line, like the next three constants.</summary>
    private const float SubscriptRise = -0.08f;
    private const float SuperscriptRise = 0.42f;
    private const float UnderlineRise = -0.1f;
    private const float StrikeRise = 0.33f;

    private const float DecorationLineHeight = 0.07f;

    private readonly TextLayout text;
    private readonly TextBatches batches;
    private readonly GlyphAtlas atlas;
    private readonly TextPass pass;
    private readonly float pixelsPerUnit;

    /// <summary>In pixels, like the next two fields.</summary>
    private readonly float fontSize;

    /// <summary>The width of the outline, which also enlarges the shadow; 0 in the pass of the letters.</summary>
    private readonly float outlineWidth;

    /// <summary>The offset of the shadow; 0 in the other passes.</summary>
    private readonly Vector2 passOffset;

    private readonly bool hasGradient;

    /// <summary>
    /// The <see cref="Letter.Tint"/> from which the next two fields were calculated. <c>uint.MaxValue</c> stands for the colour of the text.
    /// </summary>
    private uint markupColor;
    private Color color;
    private uint packedColor;

    private float lineBottom;
    private GlyphPage? page;

    public TextQuadBuilder(TextLayout text, TextBatches batches, GlyphAtlas atlas, TextPass pass)
    {
        this.text = text;
        this.batches = batches;
        this.atlas = atlas;
        this.pass = pass;
        pixelsPerUnit = text.PixelsPerUnit;
        fontSize = text.ShownFontSize * pixelsPerUnit;
        if (pass != TextPass.Letters && text.OutlineColor.A > 0)
            outlineWidth = text.OutlineWidth * pixelsPerUnit;
        if (pass == TextPass.Shadow)
            passOffset = Round(text.ShadowOffset * pixelsPerUnit);
        hasGradient = pass == TextPass.Letters && (text.GradientTop != Color.White || text.GradientBottom != Color.White);
        UpdateColor(uint.MaxValue);
    }

    /// <param name="pen">The left end of the letter at the bottom of the line, in units.</param>
    /// <param name="scale">The letter's relative size: less than 1 for subscripts and superscripts.</param>
    public void Paint(in Letter letter, Vector2 pen, float scale)
    {
        if (letter.Tint != markupColor)
            UpdateColor(letter.Tint);
        pen *= pixelsPerUnit;
        lineBottom = pen.Y;

        var glyph = letter.Glyph!;
        if (glyph.Picture != null)
        {
            if (pass == TextPass.Letters)
                PaintPicture(glyph.Picture, pen, fontSize * scale);
            return;
        }

        pen.Y += Descent * fontSize;
        PaintGlyph(letter, pen, fontSize * scale);
        if (letter.HasStyle(FontStyles.Underline))
            PaintDecorationLine(pen, letter.Advance, UnderlineRise);
        if (letter.HasStyle(FontStyles.Strike))
            PaintDecorationLine(pen, letter.Advance, StrikeRise);
    }

    private void PaintGlyph(in Letter letter, Vector2 pen, float size)
    {
        if (letter.HasStyle(FontStyles.Sub))
            pen.Y += SubscriptRise * fontSize;
        if (letter.HasStyle(FontStyles.Sup))
            pen.Y += SuperscriptRise * fontSize;

        var glyph = letter.Glyph!;
        // The atlas draws letters only up to its maximum size. Larger letters are enlarged here.
        var enlargement = Math.Max(1, size / GlyphAtlas.MaxSize);
        var outlineInQuarterPixels = (byte)Math.Min(MathF.Round(outlineWidth / enlargement * 4), byte.MaxValue);
        var key = new GlyphKey(glyph.Face.Number, glyph.Id, GlyphAtlas.ToHalfPixels(size), outlineInQuarterPixels, glyph.Embolden, letter.HasStyle(FontStyles.Italic));
        var image = atlas.Get(key, glyph.Face);
        if (image.Page == null)
            return;

        page = image.Page;
        var corner = Round(pen) + new Vector2(image.Left, image.Bottom) * enlargement;
        AddQuad(page.Texture, corner, new Vector2(image.Width, image.Height) * enlargement, image.UvTopLeft, image.UvBottomRight);
    }

    /// <summary>Draws the line under or through a letter. The lines of adjacent letters connect without a gap.</summary>
    private void PaintDecorationLine(Vector2 pen, float advance, float rise)
    {
        var start = Round(pen + new Vector2(0, rise * fontSize));
        var end = Round(pen + new Vector2(advance * fontSize, 0));
        var border = new Vector2(MathF.Round(outlineWidth));
        var size = new Vector2(end.X - start.X, Math.Max(1, MathF.Round(DecorationLineHeight * fontSize)));
        AddQuad((page ??= atlas.GetAnyPage()).Texture, start - border, size + border * 2, GlyphPage.Dot, GlyphPage.Dot);
    }

    private void PaintPicture(FontPicture picture, Vector2 pen, float size)
    {
        var sprite = picture.Sprite;
        var corner = Round(pen + new Vector2(picture.Left, picture.Bottom) * size);
        var quad = AddQuad(sprite.Texture, corner, new Vector2(picture.Width, picture.Height) * size, sprite.UvTopLeft, sprite.UvBottomRight);
        if (picture.Tinted)
            return;
        // The picture keeps its own colours and only takes the opacity of the text.
        var opacity = Color.White.WithAlpha(color.A).ToRgba32();
        foreach (ref var vertex in quad)
            vertex.Rgba = opacity;
    }

    private readonly Span<Vertex> AddQuad(Texture texture, Vector2 corner, Vector2 size, Vector2 uvTopLeft, Vector2 uvBottomRight)
    {
        var low = corner + passOffset;
        var high = low + size;
        var (bottom, top) = hasGradient ? (GetGradientColor(low.Y), GetGradientColor(high.Y)) : (packedColor, packedColor);
        low /= pixelsPerUnit;
        high /= pixelsPerUnit;
        var quad = batches.AddQuad(texture, pass);
        quad[0] = new Vertex(new Vector3(low, 0), new Vector2(uvTopLeft.X, uvBottomRight.Y), bottom);
        quad[1] = new Vertex(new Vector3(low.X, high.Y, 0), uvTopLeft, top);
        quad[2] = new Vertex(new Vector3(high, 0), new Vector2(uvBottomRight.X, uvTopLeft.Y), top);
        quad[3] = new Vertex(new Vector3(high.X, low.Y, 0), uvBottomRight, bottom);
        return quad;
    }

    private void UpdateColor(uint newTint)
    {
        markupColor = newTint;
        var markup = new Color((markupColor & 0xff) / 255f, (markupColor >> 8 & 0xff) / 255f, (markupColor >> 16 & 0xff) / 255f, (markupColor >> 24) / 255f);
        // A colour from the markup replaces that of the text. Multiplying the two could make it too dark, so only their alpha values are multiplied.
        color = markupColor == uint.MaxValue ? text.Color : markup.WithAlpha(markup.A * text.Color.A);
        if (pass != TextPass.Letters)
        {
            // Shadow and outline keep their colour, but become transparent with their letter.
            var passColor = pass == TextPass.Shadow ? text.ShadowColor : text.OutlineColor;
            color = passColor.WithAlpha(passColor.A * color.A);
        }
        packedColor = color.ToRgba32();
    }

    private readonly uint GetGradientColor(float height)
        => (color * Color.Lerp(text.GradientBottom, text.GradientTop, Math.Clamp((height - lineBottom) / fontSize, 0, 1))).ToRgba32();

    private static Vector2 Round(Vector2 it) => new(MathF.Round(it.X), MathF.Round(it.Y));
}
