/*
 * Builds a small font whose pictures are drawn in code, so that tests need no image files. Read
 * parses Description and resolves the picture names through CreateSpriteLookup, which tests of
 * faulty descriptions also use on its own.
 */
using SkiaSharp;

namespace Tovari.Engine.Tests;

/// <summary>A font with pictures instead of the letters d, a, e and s, and the atlas of these pictures.</summary>
internal static class PictureFont
{
    /// <summary>
    /// The comment line is part of the string, so Read also requires the parser to skip it.
    /// </summary>
    public const string Description = """
        letters sans bold
        // Coins are a little larger than letters.
        d coin scale 1.1 advance 34
        a wheat
        e gem offset 2 0
        s star tinted
        """;

    /// <summary>
    /// Equals the 255, 204, 51 with which the coin is painted; tests compare the two.
    /// </summary>
    public static readonly Color Gold = new(1, 0.8f, 0.2f);

    public static Font Read() => Font.Parse(Description, CreateSpriteLookup());

    public static Func<string, Sprite?> CreateSpriteLookup()
    {
        const int Side = 32;
        using var bitmap = new SKBitmap(new SKImageInfo(Side * 4, Side, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { IsAntialias = true, Color = new SKColor(255, 204, 51) };
        canvas.DrawCircle(16, 16, 14, paint);
        paint.Color = new SKColor(230, 180, 90);
        canvas.DrawOval(48, 16, 7, 14, paint);
        paint.Color = new SKColor(90, 220, 240);
        canvas.DrawRoundRect(68, 4, 24, 24, 8, 8, paint);
        // White, so that multiplying by the text colour gives exactly that colour.
        paint.Color = SKColors.White;
        using var star = SKPath.ParseSvgPathData("M112 2 L116 12 L127 12 L118 19 L121 30 L112 23 L103 30 L106 19 L97 12 L108 12 Z");
        canvas.DrawPath(star, paint);

        var texture = new Texture("icons", bitmap.Width, bitmap.Height, bitmap.Bytes);
        // The order must match the drawing above, because the index times 32 selects the cell.
        string[] names = ["coin", "wheat", "gem", "star"];
        var sprites = names.Select((n, i) => new Sprite(n, texture, i * Side, 0, Side, Side)).ToDictionary(s => s.Name);
        // The returned delegate keeps the dictionary alive and gives null for unknown names.
        return sprites.GetValueOrDefault;
    }
}
