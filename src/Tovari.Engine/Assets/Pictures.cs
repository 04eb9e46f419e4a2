using System.Buffers.Binary;
using SkiaSharp;

namespace Tovari.Engine;

/// <summary>Encoded pictures to textures.</summary>
internal static class Pictures
{
    /// <summary>As many as the largest sheet may have. A picture of one colour takes a kilobyte, and gigabytes once it is read.</summary>
    private const long MaxPixels = 4096 * 4096;

    /// <summary>Until the width.</summary>
    private static readonly byte[] PngStart = [0x89, .. "PNG\r\n\u001a\n\0\0\0\rIHDR"u8];

    /// <summary>Half of the cores: the frames go on meanwhile.</summary>
    public static TaskFactory Workers { get; } =
        new(new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Max(Environment.ProcessorCount / 2, 1)).ConcurrentScheduler);

    /// <summary>Reads its size only: the pixels come from another thread, and whoever needs them sooner waits for it.</summary>
    /// <param name="read">Gives the file's bytes. They may be asked for again as long as the texture is used.</param>
    public static Texture Load(string name, Func<byte[]> read)
    {
        var bytes = read();
        var (width, height) = ReadSize(name, bytes);
        return new Texture(name, width, height, () => Decode(name, read()), Begin(name, bytes, width, height));
    }

    /// <summary>Apart from its caller, whose function stays with the texture and would keep the bytes.</summary>
    private static Task<FinishedPixels> Begin(string name, byte[] bytes, int width, int height)
        => Workers.StartNew(() => DecodeOrBlank(name, bytes, width, height));

    /// <summary>The same where its pixels may never be asked for.</summary>
    public static Texture LoadLater(string name, Func<byte[]> read)
    {
        var (width, height) = ReadSize(name, read());
        return new Texture(name, width, height, () => Decode(name, read()));
    }

    public static FinishedPixels Decode(string name, byte[] bytes)
    {
        using var codec = Open(name, bytes);
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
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
        // Else the first touch would have to go through all pixels.
        _ = picture.Solid;
        return picture;
    }

    /// <summary>Whoever loaded the picture has gone on, and only the one who draws it would meet the error, in every frame.</summary>
    private static FinishedPixels DecodeOrBlank(string name, byte[] bytes, int width, int height)
    {
        try
        {
            return Decode(name, bytes);
        }
        catch (InvalidDataException error)
        {
            DebugLog.LogException(error, name);
            var blank = new FinishedPixels(width, height);
            blank.All.Clear();
            return blank;
        }
    }

    private static (int Width, int Height) ReadSize(string name, byte[] bytes)
    {
        // It stands at the beginning, and a codec takes a copy of all that follows.
        if (bytes.AsSpan().StartsWith(PngStart) && bytes.Length >= PngStart.Length + 8)
        {
            var size = bytes.AsSpan(PngStart.Length);
            var (width, height) = (BinaryPrimitives.ReadInt32BigEndian(size), BinaryPrimitives.ReadInt32BigEndian(size[4..]));
            if (width > 0 && height > 0 && (long)width * height <= MaxPixels)
                return (width, height);
        }
        using var codec = Open(name, bytes);
        return (codec.Info.Width, codec.Info.Height);
    }

    private static SKCodec Open(string name, byte[] bytes)
    {
        var codec = SKCodec.Create(new MemoryStream(bytes)) ?? throw new InvalidDataException($"{name} is no picture");
        var info = codec.Info;
        if ((long)info.Width * info.Height <= MaxPixels)
            return codec;
        codec.Dispose();
        throw new InvalidDataException($"{name} is too large: {info.Width} × {info.Height}");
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
