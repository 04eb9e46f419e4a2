using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Shows a sprite, which is set directly or by its name in an atlas. With the default material, <see cref="Color.Neutral"/> leaves the colours of
/// the picture unchanged, and lighter colours brighten it.
/// </summary>
public class SpriteWidget : Widget
{
    private Sprite? sprite;
    private SpriteAtlas? atlas;
    private string spriteName = "";

    public SpriteWidget() => Color = Color.Neutral;

    /// <summary>The displayed sprite. Setting it also sets <see cref="SpriteName"/> and, for a sprite in an atlas, <see cref="Atlas"/>.</summary>
    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            (atlas, spriteName) = (value?.Atlas ?? atlas, value?.Name ?? "");
            Show(value);
        }
    }

    public SpriteAtlas? Atlas
    {
        get => atlas;
        set
        {
            if (atlas == value)
                return;
            atlas = value;
            Show(atlas?.Find(spriteName));
        }
    }

    /// <summary>If <see cref="Atlas"/> doesn't contain the new name, nothing is shown. Null is treated as empty.</summary>
    public string? SpriteName
    {
        get => spriteName;
        set
        {
            if (spriteName == (value ?? ""))
                return;
            spriteName = value ?? "";
            Show(atlas?.Find(spriteName));
        }
    }

    /// <summary>Null for the default: sliced for a sprite with borders, otherwise simple.</summary>
    public SpriteMode? Mode { get; set => Change(ref field, value); }

    /// <summary>
    /// The visible share, from 0 to 1. The filled mode cuts off the rest. Others fill a smaller rectangle, so that a sliced bar keeps its round end.
    /// </summary>
    public float FillAmount { get; set => Change(ref field, value); } = 1;

    public SpriteFill FillSide { get; set => Change(ref field, value); }

    public bool FlipX { get; set => Change(ref field, value); }

    public bool FlipY { get; set => Change(ref field, value); }

    public override Vector2 NaturalSize => sprite?.Size ?? base.NaturalSize;

    /// <summary>The filled part of the widget's rectangle. The whole rectangle if the sprite is filled around its centre.</summary>
    public (Vector2 Min, Vector2 Max) DisplayedRectangle
    {
        get
        {
            var (min, max) = (Min, Max);
            var cut = (max - min) * (1 - (float.IsNaN(FillAmount) ? 0 : Math.Clamp(FillAmount, 0, 1)));
            return FillSide switch
            {
                SpriteFill.FromLeft => (min, max with { X = max.X - cut.X }),
                SpriteFill.FromRight => (min with { X = min.X + cut.X }, max),
                SpriteFill.FromBottom => (min, max with { Y = max.Y - cut.Y }),
                SpriteFill.FromTop => (min with { Y = min.Y + cut.Y }, max),
                _ => (min, max),
            };
        }
    }

    /// <summary>Keeps the size while there is no sprite, because <see cref="Atlas"/> may be set after <see cref="SpriteName"/>.</summary>
    public override void MakePixelPerfect()
    {
        if (sprite != null)
            base.MakePixelPerfect();
    }

    private protected override Material DefaultMaterial => WidgetMaterials.Picture;

    protected override void Fill(Quads to)
    {
        if (!sprite.Exists() || !sprite.Texture.Exists())
            return;
        to.Texture = sprite.Texture;
        var mode = Mode ?? DefaultMode;
        var (min, max) = mode == SpriteMode.Filled ? (Min, Max) : DisplayedRectangle;
        if (!(max.X > min.X && max.Y > min.Y))
            return;
        if (FlipX)
            (min.X, max.X) = (max.X, min.X);
        if (FlipY)
            (min.Y, max.Y) = (max.Y, min.Y);
        SpriteShapes.Add(to, new SpriteArea(sprite, min, max, Color.ToRgba32()), mode, FillSide, FillAmount);
    }

    private SpriteMode DefaultMode => sprite!.Border == Vector4.Zero ? SpriteMode.Simple : SpriteMode.Sliced;

    private void Show(Sprite? value)
    {
        if (sprite == value)
            return;
        sprite = value;
        Refresh();
    }
}
