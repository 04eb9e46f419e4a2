namespace Tovari.Engine;

/// <summary>A part of the screen: 0,0 is its bottom left corner, sizes of 1 fill it.</summary>
public readonly record struct Viewport(float X, float Y, float Width, float Height)
{
    public static readonly Viewport Full = new(0, 0, 1, 1);
}
