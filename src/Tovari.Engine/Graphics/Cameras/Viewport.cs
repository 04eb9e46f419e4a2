namespace Tovari.Engine;

/// <summary>A part of the screen, where 0,0 is the bottom left corner, or of a texture. A width and height of 1 fill it.</summary>
public readonly record struct Viewport(float X, float Y, float Width, float Height)
{
    public static readonly Viewport Full = new(0, 0, 1, 1);
}
