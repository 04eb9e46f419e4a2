using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// A picture as rows of RGBA bytes from the top, straight alpha. The graphics device takes the pixels when the texture
/// is first drawn and again after they changed; without a device it is all the same to callers.
/// </summary>
public sealed class Texture : EngineObject
{
    private readonly Func<FinishedPixels>? decode;
    private Task<FinishedPixels>? coming;
    private SolidPixels? solid;
    private byte[]? pixels;
    private int changedFrom;
    private int changedUntil;

    public Texture(string name, int width, int height, byte[]? pixels = null)
    {
        if (width <= 0 || height <= 0 || pixels != null && pixels.Length != width * height * 4)
            throw new ArgumentException($"{name}: {width} × {height} doesn't fit {pixels?.Length} bytes");
        Name = name;
        Width = width;
        Height = height;
        HasMipMaps = pixels != null;
        this.pixels = pixels ?? new byte[width * height * 4];
        changedUntil = height;
    }

    /// <summary>Once the device has the picture, there is no second copy of it: who asks for its pixels has it decoded again.</summary>
    /// <param name="coming">The picture on its way; without it nothing is decoded before anyone needs its pixels.</param>
    internal Texture(string name, int width, int height, Func<FinishedPixels> decode, Task<FinishedPixels>? coming = null)
    {
        this.decode = decode;
        this.coming = coming;
        Name = name;
        (Width, Height) = (width, height);
        HasMipMaps = true;
    }

    public override string Name { get; set; }

    public int Width { get; }

    public int Height { get; }

    /// <summary>
    /// Call <see cref="Touch()"/> after writing to them. Those of a loaded picture take time and stay in memory from then on.
    /// </summary>
    public byte[] Pixels
    {
        get
        {
            if (pixels != null)
                return pixels;
            using var taken = TakeFinished()!;
            return pixels = MemoryMarshal.AsBytes(taken.Picture).ToArray();
        }
    }

    /// <summary>Rises with every change of the pixels.</summary>
    public int Version { get; private set; } = 1;

    /// <summary>
    /// Whether the picture stays smooth when it is drawn much smaller. At first only finished pictures do: each change
    /// of the pixels costs more with it.
    /// </summary>
    public bool HasMipMaps { get; init; }

    /// <summary>The picture until the device, or who wanted its pixels, has taken it.</summary>
    internal Task? Coming => coming;

    /// <summary>What the graphics device keeps for this texture.</summary>
    internal object? DeviceData { get; set; }

    /// <summary>Whether the pixel is at least half solid; counted from the top left.</summary>
    public bool IsSolidAt(int x, int y)
    {
        var index = y * Width + x;
        if (pixels != null)
            return pixels[index * 4 + 3] >= 128;
        return (solid ??= Await().Solid)[index];
    }

    public void Touch() => Touch(0, Height);

    /// <summary>Tells that only those rows changed.</summary>
    public void Touch(int firstRow, int rows)
    {
        Version++;
        var until = Math.Min(firstRow + rows, Height);
        if (changedFrom == changedUntil)
            (changedFrom, changedUntil) = (firstRow, until);
        else
            (changedFrom, changedUntil) = (Math.Min(changedFrom, firstRow), Math.Max(changedUntil, until));
    }

    /// <summary>The rows that changed since the last call; the caller brings the device up to date.</summary>
    internal (int First, int Count) TakeChangedRows()
    {
        var rows = (changedFrom, changedUntil - changedFrom);
        changedFrom = changedUntil = 0;
        return rows;
    }

    /// <summary>A loaded picture as it is in its file, for the caller to dispose. Null when only <see cref="Pixels"/> tell how it looks.</summary>
    internal FinishedPixels? TakeFinished()
    {
        if (pixels != null)
            return null;
        var taken = Await();
        coming = null;
        solid ??= taken.Solid;
        return taken;
    }

    private FinishedPixels Await() => (coming ??= Task.FromResult(decode!())).GetAwaiter().GetResult();
}
