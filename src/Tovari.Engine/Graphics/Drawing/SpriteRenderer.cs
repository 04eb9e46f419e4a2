using System.Numerics;

namespace Tovari.Engine;

/// <summary>Shows a sprite with its pivot at the object's position.</summary>
public sealed class SpriteRenderer : Renderer
{
    private Sprite? sprite;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (sprite == value)
                return;
            sprite = value;
            Refresh();
        }
    }

    public bool FlipX { get; set => Set(ref field, value); }

    public bool FlipY { get; set => Set(ref field, value); }

    public SpriteMode Mode { get; set => Set(ref field, value); }

    /// <summary>In local units; null for the sprite's own size.</summary>
    public Vector2? Size { get; set => Set(ref field, value); }

    /// <summary>The visible share, 0 to 1, for <see cref="SpriteMode.Filled"/>.</summary>
    public float FillAmount { get; set => Set(ref field, value); } = 1;

    public SpriteFill FillSide { get; set => Set(ref field, value); }

    protected override void Fill(Quads to)
    {
        if (sprite == null)
            return;
        to.Texture = sprite.Texture;
        var size = Size ?? sprite.Size;
        var min = -size * sprite.Pivot;
        var max = min + size;
        // Mirrored at the pivot, not at the middle of the sprite.
        if (FlipX)
            (min.X, max.X) = (-min.X, -max.X);
        if (FlipY)
            (min.Y, max.Y) = (-min.Y, -max.Y);
        var area = new SpriteArea(sprite, min, max, Color.ToRgba32());
        SpriteShapes.Add(to, area, Mode, FillSide, FillAmount);
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Refresh();
    }
}
