namespace Tovari.Engine;

/// <summary>Changes the colour of the widget or renderer on the object.</summary>
public sealed class TweenColor : Tween
{
    public Color From { get; set; } = Color.White;

    public Color To { get; set; } = Color.White;

    public static TweenColor Begin(SceneObject it, float seconds, Color to)
    {
        var tween = it.GetComponent<TweenColor>() ?? it.AddComponent<TweenColor>();
        (tween.From, tween.To) = (it.GetComponent<ITinted>()?.Color ?? Color.White, to);
        tween.Restart(seconds);
        return tween;
    }

    protected override void Apply(float value)
    {
        if (SceneObject.GetComponent<ITinted>() is { } target)
            target.Color = Color.Lerp(From, To, value);
    }
}
