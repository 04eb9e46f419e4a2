using System.Numerics;

namespace Tovari.Engine;

/// <summary>Shows a value from 0 to 1 by filling a part of a sprite, optionally with a thumb at the end of this part.</summary>
public class ProgressBar : Component
{
    private float value;
    private SpriteWidget? bar;
    private Transform? thumb;

    /// <summary>From 0 to 1. Other values are clamped, and NaN is treated as 0.</summary>
    public float Value
    {
        get => value;
        set
        {
            var clamped = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (this.value == clamped)
                return;
            this.value = clamped;
            Show();
            OnChanged();
        }
    }

    /// <summary>The sprite that is filled in the direction of its <see cref="SpriteWidget.FillSide"/>. It can be replaced at any time.</summary>
    public SpriteWidget? Bar
    {
        get => bar;
        set
        {
            bar = value;
            Show();
        }
    }

    public Transform? Thumb
    {
        get => thumb;
        set
        {
            thumb = value;
            Show();
        }
    }

    protected override void OnCreate() => Show();

    /// <summary>Places the thumb in every frame, because the bar may have been moved or resized.</summary>
    protected override void OnLateUpdate() => PlaceThumb();

    /// <summary>Called when the value has changed, after the bar was updated.</summary>
    protected virtual void OnChanged()
    {
    }

    private void Show()
    {
        if (!bar.Exists())
            return;
        bar.FillAmount = value;
        PlaceThumb();
    }

    private void PlaceThumb()
    {
        if (!bar.Exists() || !thumb.Exists())
            return;
        var (min, max) = bar.DisplayedRectangle;
        var end = bar.FillSide switch
        {
            SpriteFill.FromRight => new Vector2(min.X, (min.Y + max.Y) / 2),
            SpriteFill.FromBottom => new Vector2((min.X + max.X) / 2, max.Y),
            SpriteFill.FromTop => new Vector2((min.X + max.X) / 2, min.Y),
            _ => new Vector2(max.X, (min.Y + max.Y) / 2),
        };
        thumb.Position = bar.Transform.LocalToWorldPoint(new Vector3(end, 0));
    }
}
