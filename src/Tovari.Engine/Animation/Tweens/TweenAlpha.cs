/*
 * Fades from the alpha that the object has when Begin is called, so replacing a running fade
 * causes no jump.
 */
namespace Tovari.Engine;

/// <summary>Changes the alpha of the panel, widget or renderer on the object.</summary>
public class TweenAlpha : Tween
{
    public float From { get; set; } = 1;

    public float To { get; set; } = 1;

    /// <summary>The current alpha.</summary>
    public float Value
    {
        get => SceneObject.GetComponent<Area>()?.Alpha ?? SceneObject.GetComponent<ITinted>()?.Color.A ?? 1;
        // An Area takes precedence over an ITinted, as in the getter. With neither, nothing is
        // written.
        set
        {
            if (SceneObject.GetComponent<Area>() is { } area)
                area.Alpha = value;
            else if (SceneObject.GetComponent<ITinted>() is { } target)
                target.Color = target.Color.WithAlpha(value);
        }
    }

    public static TweenAlpha Begin(SceneObject it, float seconds, float to, float delay = 0)
    {
        var tween = it.GetComponent<TweenAlpha>() ?? it.AddComponent<TweenAlpha>();
        (tween.From, tween.To) = (tween.Value, to);
        // Must follow the assignment of From and To, because without duration and delay it applies
        // To at once.
        tween.Restart(seconds, delay);
        return tween;
    }

    protected override void Apply(float easedFactor) => Value = From + (To - From) * easedFactor;
}
