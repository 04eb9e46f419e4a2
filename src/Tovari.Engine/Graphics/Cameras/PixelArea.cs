namespace Tovari.Engine;

/// <summary>A rectangle on the screen or on a texture, in pixels from the bottom left.</summary>
public readonly record struct PixelArea(int X, int Y, int Width, int Height);
