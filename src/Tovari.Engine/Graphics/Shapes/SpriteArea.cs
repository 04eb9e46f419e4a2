using System.Numerics;

namespace Tovari.Engine;

/// <summary>A sprite, the rectangle that it fills, and its colour. To mirror the sprite, swap Min.X and Max.X, or Min.Y and Max.Y.</summary>
public readonly record struct SpriteArea(Sprite Sprite, Vector2 Min, Vector2 Max, uint Rgba);
