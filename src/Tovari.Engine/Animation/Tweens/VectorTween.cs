/*
 * Interpolates from From to To and writes the result through Value, which subclasses map to a
 * property.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>Base class of tweens between two vectors.</summary>
public abstract class VectorTween : Tween
{
    public Vector3 From { get; set; }

    public Vector3 To { get; set; }

    public abstract Vector3 Value { get; set; }

    protected static T Begin<T>(SceneObject it, float seconds, Vector3 to) where T : VectorTween, new()
    {
        // Reuses the object's existing tween of this type, so a new call starts from the current
        // value.
        var tween = it.GetComponent<T>() ?? it.AddComponent<T>();
        (tween.From, tween.To) = (tween.Value, to);
        tween.Restart(seconds);
        return tween;
    }

    protected override void Apply(float easedFactor) => Value = From + (To - From) * easedFactor;
}
