using System.Numerics;
using SkiaSharp;

namespace Tovari.Engine;

/// <summary>The sprites of the built-in dialogs, drawn by code instead of loaded from files.</summary>
internal sealed class DialogArt
{
    private const int CornerRadius = 16;

    /// <summary>Size in units: two round corners, and 4 units between them that are stretched.</summary>
    private const int SpriteSize = CornerRadius * 2 + 4;

    /// <summary>Pixels per unit. Keeps round corners smooth in large windows.</summary>
    private const int PixelDensity = 3;

    public Sprite BoxSprite { get; } = Draw("Box", new SKColor(0xfff7efe0), new SKColor(0xff4a3548));

    public Sprite YesButtonSprite { get; } = Draw("Yes", new SKColor(0xff4f8f97), new SKColor(0xff356a72));

    public Sprite NoButtonSprite { get; } = Draw("No", new SKColor(0xffe3d8c6), new SKColor(0xffa59784));

    private static Sprite Draw(string name, SKColor fill, SKColor edge)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(SpriteSize * PixelDensity, SpriteSize * PixelDensity, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(edge.WithAlpha(0));
        canvas.Scale(PixelDensity);
        using var paint = new SKPaint { IsAntialias = true, Color = edge };
        canvas.DrawRoundRect(new SKRect(0, 0, SpriteSize, SpriteSize), CornerRadius, CornerRadius, paint);
        paint.Color = fill;
        canvas.DrawRoundRect(new SKRect(3, 3, SpriteSize - 3, SpriteSize - 3), CornerRadius - 3, CornerRadius - 3, paint);
        var texture = new Texture(name, bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray());
        return new Sprite(name, texture, 0, 0, bitmap.Width, bitmap.Height)
        {
            Border = new Vector4(CornerRadius * PixelDensity),
            PixelsPerUnit = PixelDensity,
        };
    }
}
