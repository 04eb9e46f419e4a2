using SkiaSharp;

namespace Tovari.Engine;

/// <summary>Pictures that are no assets of their own, but bytes that somebody has.</summary>
public static class EncodedPicture
{
    /// <summary>Stretches the picture to that size.</summary>
    public static unsafe Texture Decode(string name, byte[] bytes, int width, int height, bool hasMipMaps)
    {
        var picture = Pictures.Decode(name, bytes);
        var texture = new Texture(name, width, height) { HasMipMaps = hasMipMaps };
        using var image = SKImage.FromPixelCopy(ToInfo(picture), picture.Pixels);
        fixed (byte* pixels = texture.Pixels)
        {
            using var target = new SKPixmap(ToInfo(texture), (IntPtr)pixels);
            image.ScalePixels(target, new SKSamplingOptions(SKFilterMode.Linear));
        }
        return texture;
    }

    private static SKImageInfo ToInfo(Texture texture) => new(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
}
