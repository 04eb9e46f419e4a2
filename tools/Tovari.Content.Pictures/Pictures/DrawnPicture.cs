using System.Numerics;

namespace Tovari.Content;

/// <summary>A picture as straight RGBA rows from the top, with what sprites need to know about it.</summary>
public sealed record DrawnPicture(string Name, int Width, int Height, byte[] Pixels)
{
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>Pixels at left, bottom, right and top that keep their size when the sprite is stretched.</summary>
    public Vector4 Border { get; init; }

    public float PixelsPerUnit { get; init; }
}
