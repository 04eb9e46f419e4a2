using System.Buffers.Binary;
using SkiaSharp;

namespace Tovari.Engine;

/// <summary>Decodes pictures to textures.</summary>
internal static class Pictures
{
    /// <summary>Enough for the largest page of an atlas. Without a limit, a small file could make the game allocate gigabytes.</summary>
    private const long MaxPixels = 4096 * 4096;

    /// <summary>The start of a PNG file, up to the width.</summary>
    private static readonly byte[] PngStart = [0x89, .. "PNG\r\n\u001a\n\0\0\0\rIHDR"u8];

    /// <summary>Limits the number of tasks that run at the same time, so that the game can draw frames meanwhile.</summary>
    public static TaskFactory DecodingTaskFactory { get; } =
        new(new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Max(Environment.ProcessorCount / 2, 1)).ConcurrentScheduler);

    /// <summary>Creates a texture whose pixels are decoded on a background thread. Code that needs the pixels waits until they are decoded.</summary>
    /// <param name="read">Returns the bytes of the file. Called again if the pixels are needed again.</param>
    public static Texture Load(string name, Func<byte[]> read)
    {
        var bytes = read();
        var (width, height) = ReadSize(name, bytes);
        return new Texture(name, width, height, () => Decode(name, read()), StartDecoding(name, bytes, width, height));
    }

    /// <summary>
    /// A separate method, because all lambdas of a method share their variables: in <see cref="Load"/>, the texture would keep the bytes in memory.
    /// </summary>
    private static Task<MipMappedImage> StartDecoding(string name, byte[] bytes, int width, int height)
        => DecodingTaskFactory.StartNew(() => DecodeOrBlank(name, bytes, width, height));

    /// <summary>Like <see cref="Load"/>, but decodes the pixels only when they are needed.</summary>
    public static Texture LoadOnDemand(string name, Func<byte[]> read)
    {
        var (width, height) = ReadSize(name, read());
        return new Texture(name, width, height, () => Decode(name, read()));
    }

    public static MipMappedImage Decode(string name, byte[] bytes)
    {
        using var codec = OpenCodec(name, bytes);
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var picture = new MipMappedImage(info.Width, info.Height);
        unsafe
        {
            if (codec.GetPixels(info, (IntPtr)picture.Start) != SKCodecResult.Success)
            {
                picture.Dispose();
                throw new InvalidDataException($"{name} is damaged and can't be decoded");
            }
        }
        MipMaps.Make(picture);
        // Computed here, usually on a background thread, because it goes through all pixels.
        _ = picture.SolidPixels;
        return picture;
    }

    /// <summary>Returns a transparent picture if the file is damaged. An exception would reach the drawing code in every frame.</summary>
    private static MipMappedImage DecodeOrBlank(string name, byte[] bytes, int width, int height)
    {
        try
        {
            return Decode(name, bytes);
        }
        catch (InvalidDataException error)
        {
            DebugLog.LogException(error, name);
            var blank = new MipMappedImage(width, height);
            blank.PixelsOfAllLevels.Clear();
            return blank;
        }
    }

    private static (int Width, int Height) ReadSize(string name, byte[] bytes)
    {
        // In PNG files, the size is at a fixed position, so no codec is needed.
        if (bytes.AsSpan().StartsWith(PngStart) && bytes.Length >= PngStart.Length + 8)
        {
            var size = bytes.AsSpan(PngStart.Length);
            var (width, height) = (BinaryPrimitives.ReadInt32BigEndian(size), BinaryPrimitives.ReadInt32BigEndian(size[4..]));
            if (width > 0 && height > 0 && (long)width * height <= MaxPixels)
                return (width, height);
        }
        using var codec = OpenCodec(name, bytes);
        return (codec.Info.Width, codec.Info.Height);
    }

    private static SKCodec OpenCodec(string name, byte[] bytes)
    {
        var codec = SKCodec.Create(new MemoryStream(bytes)) ?? throw new InvalidDataException($"{name} isn't a picture in a supported format");
        var info = codec.Info;
        if ((long)info.Width * info.Height <= MaxPixels)
            return codec;
        codec.Dispose();
        throw new InvalidDataException($"{name} has too many pixels: {info.Width} × {info.Height}");
    }

    /// <summary>Creates a chequered square that can't be mistaken for a real picture.</summary>
    public static Texture CreatePlaceholder()
    {
        const int side = 32, squareSize = 8;
        var texture = new Texture("Missing", side, side);
        for (var i = 0; i < side * side; i++)
        {
            var dark = (i % side / squareSize + i / side / squareSize) % 2 == 0;
            ReadOnlySpan<byte> rgba = dark ? [150, 90, 150, 255] : [225, 190, 225, 255];
            rgba.CopyTo(texture.Pixels.AsSpan(i * 4));
        }
        return texture;
    }
}
