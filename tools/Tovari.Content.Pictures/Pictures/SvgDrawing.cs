/*
 * Renders an SVG to RGBA pixels with straight alpha and returns them with the pivot, border and
 * scale of the sprite. Both accessible overloads of Draw end in the private one, but only the
 * overload for files runs SvgCheck first. The private method needs the SVG in two forms: the
 * parsed tree supplies the data- attributes and the places for error messages, while the bytes go
 * to the renderer.
 */
using System.Numerics;
using System.Text;
using SkiaSharp;
using Svg.Skia;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Draws SVG files. Attributes of the root element set properties of the sprite: data-pivot, data-border, data-density.</summary>
internal static class SvgDrawing
{
    /// <summary>
    /// Limits each side in pixels, after scaling: a drawing 5000 wide with density 2 would need
    /// 10,000 pixels and is refused.
    /// </summary>
    private const int MaxSide = 8192;

    public static DrawnPicture Draw(ContentFile file, AtlasSettings settings)
    {
        var source = file.ReadXml();
        SvgCheck.Run(source);
        return Draw(file.NameWithoutExtension, source, file.ReadBytes(), settings);
    }

    /// <param name="place">The source that the SVG was generated from, for error messages.</param>
    public static DrawnPicture Draw(string name, SourcePlace place, string svg, AtlasSettings settings)
        => Draw(name, SourceReader.ReadRoot(place.File, svg), Encoding.UTF8.GetBytes(svg), settings);

    private static DrawnPicture Draw(string name, SourceElement source, byte[] bytes, AtlasSettings settings)
    {
        // The drawing's own density replaces the one of the atlas; they aren't multiplied.
        var density = Read(source, "data-density", settings.Density);
        using var svg = new SKSvg();
        var picture = svg.Load(new MemoryStream(bytes));
        if (picture == null || picture.CullRect.Width <= 0 || picture.CullRect.Height <= 0)
            throw new ContentException(source.Place, "SVG01", "This drawing is empty or has no size");
        var area = picture.CullRect;
        // Rounded up so that a partly covered last column or row isn't cut off: 10.5 units at
        // density 1 need 11 pixels.
        var (width, height) = ((int)MathF.Ceiling(area.Width * density), (int)MathF.Ceiling(area.Height * density));
        if (width > MaxSide || height > MaxSide)
            throw new ContentException(source.Place, "SVG02", $"{width} × {height} pixels are too large for a texture. Reduce the size of the drawing, or its data-density.");

        // With 8 bits per channel, nearly transparent pixels would lose their exact colour, which is later copied to their neighbours.
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.RgbaF16, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            // The scale has to be set before the translation, so that the offset counts in drawing
            // units. With Left 5 and density 2, x = 5 lands on (5 - 5) * 2 = 0; in the other order
            // it would land on 5.
            canvas.Clear(SKColors.Transparent);
            canvas.Scale(density);
            canvas.Translate(-area.Left, -area.Top);
            canvas.DrawPicture(picture);
        }
        // Borders are given in drawing units, so they are compared with the area and only
        // multiplied by the density below. The attribute can't be null in the error, because the
        // fallback of zero never exceeds an area with a positive size.
        var border = Read(source, "data-border", Vector4.Zero);
        if (border.X + border.Z > area.Width || border.Y + border.W > area.Height)
            throw new ContentException(source.FindAttribute("data-border")!.Place, "SVG04", $"Two opposite borders in data-border are together larger than the drawing, whose size is {area.Width} × {area.Height}");
        return new DrawnPicture(name, width, height, Pixels.ToStraightAlpha(bitmap))
        {
            Pivot = Read(source, "data-pivot", new Vector2(0.5f)),
            Border = border * density,
            PixelsPerUnit = settings.PixelsPerUnit * density,
        };
    }

    /// <summary>
    /// Only a missing attribute gives the fallback. One with an unreadable value is an error, so
    /// that a typing mistake doesn't silently become the default.
    /// </summary>
    private static T Read<T>(SourceElement source, string name, T fallback)
    {
        if (source.FindAttribute(name) is not { } attribute)
            return fallback;
        return ValueParser.TryParse<T>(attribute.Value, out var value)
            ? value
            : throw new ContentException(attribute.Place, "SVG03", ValueParser.GetErrorMessage(typeof(T), attribute.Value));
    }
}
