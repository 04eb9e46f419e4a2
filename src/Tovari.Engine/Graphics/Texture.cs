using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// A picture as rows of RGBA bytes from top to bottom, with straight alpha. The graphics device takes the pixels before the texture is first drawn,
/// and again after they have changed.
/// </summary>
public sealed class Texture : EngineObject
{
    private readonly Func<MipMappedImage>? decode;
    private Task<MipMappedImage>? decodingTask;
    private OpacityMask? solidPixels;
    private byte[]? pixels;
    private int changedFromRow;
    private int changedUntilRow;

    public Texture(string name, int width, int height, byte[]? pixels = null)
    {
        if (width <= 0 || height <= 0 || pixels != null && pixels.Length != width * height * 4)
            throw new ArgumentException($"{name}: the size {width} × {height} is invalid or doesn't match its {pixels?.Length} bytes");
        Name = name;
        Width = width;
        Height = height;
        HasMipMaps = pixels != null;
        this.pixels = pixels ?? new byte[width * height * 4];
        changedUntilRow = height;
    }

    /// <summary>
    /// Creates a texture that keeps no pixels after the graphics device has taken them. The picture is decoded again if they are needed.
    /// </summary>
    /// <param name="decoding">The picture that is being decoded; null to decode it when its pixels are first needed.</param>
    internal Texture(string name, int width, int height, Func<MipMappedImage> decode, Task<MipMappedImage>? decoding = null)
    {
        this.decode = decode;
        this.decodingTask = decoding;
        Name = name;
        (Width, Height) = (width, height);
        HasMipMaps = true;
    }

    public override string Name { get; set; }

    public int Width { get; }

    public int Height { get; }

    /// <summary>
    /// Call <see cref="MarkAsChanged()"/> after writing to the pixels. For a picture from a file, the first access is slow and keeps the pixels in
    /// memory.
    /// </summary>
    public byte[] Pixels
    {
        get
        {
            if (pixels != null)
                return pixels;
            using var taken = DetachDecodedPicture()!;
            return pixels = MemoryMarshal.AsBytes(taken.FullSizePixels).ToArray();
        }
    }

    /// <summary>Increased when pixels are marked as changed.</summary>
    public int Version { get; private set; } = 1;

    /// <summary>
    /// Whether the picture has mipmaps and stays smooth when it is drawn much smaller. By default false for a texture that is created blank, because
    /// mipmaps make every change of the pixels slower.
    /// </summary>
    public bool HasMipMaps { get; init; }

    /// <summary>
    /// The task that decodes the picture. Null before it starts, and after the graphics device, or a caller of <see cref="Pixels"/>, has taken the
    /// result.
    /// </summary>
    internal Task? DecodingTask => decodingTask;

    /// <summary>Data that the graphics device stores for this texture.</summary>
    internal object? DeviceData { get; set; }

    /// <summary>Whether the pixel is at least half opaque. Coordinates start at the top left.</summary>
    public bool IsSolidAt(int x, int y)
    {
        var index = y * Width + x;
        if (pixels != null)
            return pixels[index * 4 + 3] >= 128;
        return (solidPixels ??= WaitForDecoding().SolidPixels)[index];
    }

    public void MarkAsChanged() => MarkAsChanged(0, Height);

    /// <summary>Marks only these rows as changed.</summary>
    public void MarkAsChanged(int firstRow, int rowCount)
    {
        Version++;
        var until = Math.Min(firstRow + rowCount, Height);
        if (changedFromRow == changedUntilRow)
            (changedFromRow, changedUntilRow) = (firstRow, until);
        else
            (changedFromRow, changedUntilRow) = (Math.Min(changedFromRow, firstRow), Math.Max(changedUntilRow, until));
    }

    /// <summary>Returns the rows that have changed since the last call. The caller must send them to the graphics device.</summary>
    internal (int First, int Count) TakeChangedRows()
    {
        var rows = (changedFromRow, changedUntilRow - changedFromRow);
        changedFromRow = changedUntilRow = 0;
        return rows;
    }

    /// <summary>Returns the decoded picture, which the caller must dispose of. Null if the pixels are already in <see cref="Pixels"/>.</summary>
    internal MipMappedImage? DetachDecodedPicture()
    {
        if (pixels != null)
            return null;
        var taken = WaitForDecoding();
        decodingTask = null;
        solidPixels ??= taken.SolidPixels;
        return taken;
    }

    private MipMappedImage WaitForDecoding() => (decodingTask ??= Task.FromResult(decode!())).GetAwaiter().GetResult();
}
