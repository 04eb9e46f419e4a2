/*
 * Drives Transform.LocalPosition, the property that Shake also offsets; Shake keeps movements made
 * by other code while it runs.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>Moves the object relative to its parent.</summary>
public sealed class TweenPosition : VectorTween
{
    public override Vector3 Value
    {
        get => Transform.LocalPosition;
        set => Transform.LocalPosition = value;
    }

    public static TweenPosition Begin(SceneObject it, float seconds, Vector3 to) => Begin<TweenPosition>(it, seconds, to);
}
