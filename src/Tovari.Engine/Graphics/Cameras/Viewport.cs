namespace Tovari.Engine;

/// <summary>A part of the screen or of a texture, as fractions of its size. 0,0 is the screen's bottom left or the texture's top left.</summary>
public readonly record struct Viewport(float X, float Y, float Width, float Height)
{
    public static readonly Viewport Full = new(0, 0, 1, 1);
}
