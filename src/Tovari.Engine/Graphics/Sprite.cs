using System.Numerics;

namespace Tovari.Engine;

/// <summary>A named part of a texture.</summary>
public sealed class Sprite(string name, Texture texture, int x, int y, int width, int height) : EngineObject
{
    public override string Name { get; set; } = name;

    public Texture Texture { get; } = texture;

    /// <summary>The atlas that contains the sprite, if any.</summary>
    public SpriteAtlas? Atlas { get; internal set; }

    /// <summary>Texels from the texture's top left corner.</summary>
    public int X { get; } = x;
    public int Y { get; } = y;
    public int Width { get; } = width;
    public int Height { get; } = height;

    /// <summary>The point that a <see cref="SpriteRenderer"/> draws at its object's position: 0,0 is bottom left, 1,1 top right.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>Thickness of the left, bottom, right and top border, in texels, for <see cref="SpriteMode.Sliced"/>.</summary>
    public Vector4 Border { get; init; }

    /// <summary>Texels per local unit of the object that shows the sprite.</summary>
    public float PixelsPerUnit { get; init; } = 100;

    /// <summary>In local units of the object that shows the sprite.</summary>
    public Vector2 Size => new Vector2(Width, Height) / PixelsPerUnit;

    /// <summary>The sprite's box relative to its pivot, in the same units as <see cref="Size"/>.</summary>
    public Bounds Bounds => new(new Vector3((new Vector2(0.5f) - Pivot) * Size, 0), new Vector3(Size, 0));

    /// <summary>Creates a mesh with the pivot at 0,0, for code that draws the sprite without a <see cref="SpriteRenderer"/>.</summary>
    public Mesh CreateMesh()
    {
        var min = -Size * Pivot;
        var max = min + Size;
        return new Mesh(
            [new(min, 0), new(min.X, max.Y, 0), new(max, 0), new(max.X, min.Y, 0)],
            [new(UvTopLeft.X, UvBottomRight.Y), UvTopLeft, new(UvBottomRight.X, UvTopLeft.Y), UvBottomRight],
            [0, 1, 2, 0, 2, 3]);
    }

    public Vector2 UvTopLeft { get; } = new((float)x / texture.Width, (float)y / texture.Height);

    public Vector2 UvBottomRight { get; } = new((float)(x + width) / texture.Width, (float)(y + height) / texture.Height);
}
