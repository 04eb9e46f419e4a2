using SkiaSharp;

namespace Tovari.Engine;

/// <summary>Encoded pictures to textures.</summary>
internal static class Pictures
{
    private const int MaxSide = 16384;

    public static Texture Decode(string name, byte[] bytes) => Decode(name, bytes, static (_, _) => 0);

    /// <summary>For threads that have the time for it.</summary>
    public static Texture DecodeWithMipMaps(string name, byte[] bytes)
    {
        var texture = Decode(name, bytes, MipMaps.CountBytes);
        MipMaps.Make(texture);
        return texture;
    }

    private static Texture Decode(string name, byte[] bytes, Func<int, int, int> countMore)
    {
        using var codec = SKCodec.Create(new MemoryStream(bytes)) ?? throw new InvalidDataException($"{name} is no picture");
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        if (info.Width > MaxSide || info.Height > MaxSide)
            throw new InvalidDataException($"{name} is too large: {info.Width} × {info.Height}");
        var texture = new Texture(name, info.Width, info.Height, new byte[info.BytesSize + countMore(info.Width, info.Height)]);
        unsafe
        {
            fixed (byte* pixels = texture.Pixels)
            {
                if (codec.GetPixels(info, (IntPtr)pixels) != SKCodecResult.Success)
                    throw new InvalidDataException($"{name} is a damaged picture");
            }
        }
        return texture;
    }

    /// <summary>A chequered square that nobody takes for art.</summary>
    public static Texture MakePlaceholder()
    {
        const int side = 32, field = 8;
        var texture = new Texture("Missing", side, side);
        for (var i = 0; i < side * side; i++)
        {
            var dark = (i % side / field + i / side / field) % 2 == 0;
            ReadOnlySpan<byte> rgba = dark ? [150, 90, 150, 255] : [225, 190, 225, 255];
            rgba.CopyTo(texture.Pixels.AsSpan(i * 4));
        }
        return texture;
    }
}
