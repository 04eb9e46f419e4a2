using System.Numerics;

namespace Tovari.Engine;

/// <summary>A sprite, the rectangle that it fills, and its colour. Swap two sides to mirror it.</summary>
public readonly record struct SpriteArea(Sprite Sprite, Vector2 Min, Vector2 Max, uint Rgba);
