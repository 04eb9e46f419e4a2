namespace Tovari.Engine;

/// <summary>A rectangle on a screen or texture, from its bottom left.</summary>
public readonly record struct PixelArea(int X, int Y, int Width, int Height);
