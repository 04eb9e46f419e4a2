using SkiaSharp;

namespace Tovari.Engine;

/// <summary>Encoded pictures to textures.</summary>
internal static class Pictures
{
    /// <summary>As many as the largest sheet may have. A picture of one colour takes a kilobyte, and gigabytes once it is read.</summary>
    private const long MaxPixels = 4096 * 4096;

    /// <param name="read">Gives the file's bytes. They may be asked for again as long as the texture is used.</param>
    public static Texture Load(string name, Func<byte[]> read) => new(name, () => Decode(name, read()));

    /// <summary>The same where its pixels may never be asked for: only its size is read at first.</summary>
    public static Texture LoadLater(string name, Func<byte[]> read)
    {
        using var codec = Open(name, read());
        return new Texture(name, codec.Info.Width, codec.Info.Height, () => Decode(name, read()));
    }

    public static FinishedPixels Decode(string name, byte[] bytes)
    {
        using var codec = Open(name, bytes);
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        if ((long)info.Width * info.Height > MaxPixels)
            throw new InvalidDataException($"{name} is too large: {info.Width} × {info.Height}");
        var picture = new FinishedPixels(info.Width, info.Height);
        unsafe
        {
            if (codec.GetPixels(info, (IntPtr)picture.Start) != SKCodecResult.Success)
            {
                picture.Dispose();
                throw new InvalidDataException($"{name} is a damaged picture");
            }
        }
        MipMaps.Make(picture);
        return picture;
    }

    private static SKCodec Open(string name, byte[] bytes)
        => SKCodec.Create(new MemoryStream(bytes)) ?? throw new InvalidDataException($"{name} is no picture");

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
