/*
 * Reads and writes Transform.LocalEulerAngles, so start and end are angles relative to the parent,
 * not to the world.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>Turns the object, by angles in degrees.</summary>
public sealed class TweenRotation : VectorTween
{
    public override Vector3 Value
    {
        get => Transform.LocalEulerAngles;
        set => Transform.LocalEulerAngles = value;
    }

    public static TweenRotation Begin(SceneObject it, float seconds, Vector3 to) => Begin<TweenRotation>(it, seconds, to);
}
