namespace Tovari.Engine;

/// <summary>
/// A picture as rows of RGBA bytes from the top, straight alpha. The graphics device takes the pixels when the texture
/// is first drawn and again after they changed; without a device it is all the same to callers.
/// </summary>
public sealed class Texture : EngineObject
{
    private int changedFrom;
    private int changedUntil;

    public Texture(string name, int width, int height, byte[]? pixels = null)
    {
        if (width <= 0 || height <= 0 || pixels != null && !Fits(width, height, pixels.Length))
            throw new ArgumentException($"{name}: {width} × {height} doesn't fit {pixels?.Length} bytes");
        Name = name;
        Width = width;
        Height = height;
        HasMipMaps = pixels != null;
        Pixels = pixels ?? new byte[width * height * 4];
        changedUntil = height;
    }

    public override string Name { get; set; }

    public int Width { get; }

    public int Height { get; }

    /// <summary>Call <see cref="Touch()"/> after writing to them.</summary>
    public byte[] Pixels { get; }

    /// <summary>Rises with every change of the pixels.</summary>
    public int Version { get; private set; } = 1;

    /// <summary>
    /// Whether the picture stays smooth when it is drawn much smaller. At first only finished pictures do: each change
    /// of the pixels costs more with it.
    /// </summary>
    public bool HasMipMaps { get; init; }

    /// <summary>Whether <see cref="MipMaps"/> lie behind the pixels, so that the device needn't make them.</summary>
    internal bool HasMadeMipMaps => Version == 1 && Pixels.Length > Width * Height * 4;

    /// <summary>What the graphics device keeps for this texture.</summary>
    internal object? DeviceData { get; set; }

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

    private static bool Fits(int width, int height, int length)
        => length == width * height * 4 || length == width * height * 4 + MipMaps.CountBytes(width, height);
}
