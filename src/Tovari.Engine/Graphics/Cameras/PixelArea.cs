namespace Tovari.Engine;

/// <summary>A rectangle in pixels, counted from the bottom left of the screen or from the top left of a texture.</summary>
public readonly record struct PixelArea(int X, int Y, int Width, int Height);
