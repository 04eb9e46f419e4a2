/*
 * Turns encoded bytes into a texture of a requested size: Pictures decodes them at full size, then
 * Skia scales the result straight into the new texture's pixels.
 */
using SkiaSharp;

namespace Tovari.Engine;

/// <summary>Decodes pictures that aren't stored as <see cref="Texture"/> assets.</summary>
public static class TextureDecoder
{
    /// <summary>Scales the picture to the given size.</summary>
    public static unsafe Texture Decode(string name, byte[] bytes, int width, int height, bool hasMipMaps)
    {
        using var picture = Pictures.Decode(name, bytes);
        var texture = new Texture(name, width, height) { HasMipMaps = hasMipMaps };
        // Wraps the decoded pixels without copying them, so the picture must not be disposed
        // before the scaling is done.
        using var source = new SKPixmap(CreateImageInfo(picture.Width, picture.Height), (IntPtr)picture.Start);
        using var image = SKImage.FromPixels(source);
        fixed (byte* pixels = texture.Pixels)
        {
            using var target = new SKPixmap(CreateImageInfo(width, height), (IntPtr)pixels);
            image.ScalePixels(target, new SKSamplingOptions(SKFilterMode.Linear));
        }
        return texture;
    }

    private static SKImageInfo CreateImageInfo(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
}
