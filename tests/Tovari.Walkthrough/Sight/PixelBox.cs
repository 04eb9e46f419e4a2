using System.Numerics;

namespace Tovari.Walkthrough;

/// <summary>A rectangle on the screen, in pixels from the bottom left.</summary>
internal readonly record struct PixelBox(Vector2 Min, Vector2 Max)
{
    public static readonly PixelBox Empty = new(new Vector2(float.MaxValue), new Vector2(float.MinValue));

    public bool IsEmpty => Min.X >= Max.X || Min.Y >= Max.Y;

    public Vector2 Size => Max - Min;

    public Vector2 Middle => (Min + Max) / 2;

    public PixelBox Intersect(PixelBox other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));

    /// <summary>Returns the smallest box around both. An empty box adds nothing.</summary>
    public PixelBox Unite(PixelBox other)
        => other.IsEmpty ? this : IsEmpty ? other : new PixelBox(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));

    /// <summary>Returns the box, extended so that it contains the point.</summary>
    public PixelBox Include(Vector2 point) => new(Vector2.Min(Min, point), Vector2.Max(Max, point));
}
