using System.Numerics;

namespace Tovari.Engine;

/// <summary>A sprite, the rectangle that it fills, and its colour. To mirror the sprite, exchange two opposite sides of the rectangle.</summary>
public readonly record struct SpriteArea(Sprite Sprite, Vector2 Min, Vector2 Max, uint Rgba);
