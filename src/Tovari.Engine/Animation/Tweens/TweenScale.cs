/*
 * Begin takes the scale the object has at that moment as the start; Apply then writes interpolated
 * scales through Value.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>Changes the object's local scale.</summary>
public sealed class TweenScale : VectorTween
{
    public override Vector3 Value
    {
        get => Transform.LocalScale;
        set => Transform.LocalScale = value;
    }

    public static TweenScale Begin(SceneObject it, float seconds, Vector3 to) => Begin<TweenScale>(it, seconds, to);
}
