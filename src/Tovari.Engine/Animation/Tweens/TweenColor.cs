/*
 * Blends from the colour found at the call of Begin, alpha included, to the given one. Without an
 * ITinted on the object, reads give white and writes do nothing.
 */
namespace Tovari.Engine;

/// <summary>Changes the colour of the widget or renderer on the object.</summary>
public class TweenColor : Tween
{
    public Color From { get; set; } = Color.White;

    public Color To { get; set; } = Color.White;

    public Color Value
    {
        get => SceneObject.GetComponent<ITinted>()?.Color ?? Color.White;
        set
        {
            if (SceneObject.GetComponent<ITinted>() is { } target)
                target.Color = value;
        }
    }

    public static TweenColor Begin(SceneObject it, float seconds, Color to)
    {
        var tween = it.GetComponent<TweenColor>() ?? it.AddComponent<TweenColor>();
        (tween.From, tween.To) = (tween.Value, to);
        // From and To must be set by now, because a zero duration writes To immediately.
        tween.Restart(seconds);
        return tween;
    }

    protected override void Apply(float easedFactor) => Value = Color.Lerp(From, To, easedFactor);
}
