namespace Tovari.Engine;

/// <summary>
/// A picture as rows of RGBA bytes from the top, straight alpha. The graphics device takes the pixels when the texture
/// is first drawn and again after they changed; without a device it is all the same to callers.
/// </summary>
public sealed class Texture : EngineObject
{
    public Texture(string name, int width, int height, byte[]? pixels = null)
    {
        if (width <= 0 || height <= 0 || pixels != null && pixels.Length != width * height * 4)
            throw new ArgumentException($"{name}: {width} × {height} doesn't fit {pixels?.Length} bytes");
        Name = name;
        Width = width;
        Height = height;
        Pixels = pixels ?? new byte[width * height * 4];
    }

    public override string Name { get; set; }

    public int Width { get; }

    public int Height { get; }

    /// <summary>Call <see cref="Touch"/> after writing to them.</summary>
    public byte[] Pixels { get; }

    /// <summary>Rises with every change of the pixels.</summary>
    public int Version { get; private set; } = 1;

    public void Touch() => Version++;
}
