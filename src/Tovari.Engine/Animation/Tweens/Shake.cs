using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Shakes an object about its resting place. A later shake takes over from the same resting place, so that nothing
/// drifts however many follow each other.
/// </summary>
public sealed class Shake : Component
{
    private Vector3 rest;
    private Vector3 offset;
    private Vector3 amplitude;
    private float swings;
    private float seconds;
    private float elapsed;

    public bool IgnoreTimeScale { get; set; }

    /// <param name="swings">How often it goes there and back.</param>
    public static Shake Begin(SceneObject it, Vector3 amplitude, float swings, float seconds, float delay = 0)
    {
        var shake = it.GetComponent<Shake>() ?? it.AddComponent<Shake>();
        shake.Settle();
        (shake.amplitude, shake.swings, shake.seconds, shake.elapsed) = (amplitude, swings, seconds, -delay);
        shake.Enabled = true;
        return shake;
    }

    protected override void OnLateUpdate()
    {
        elapsed += World.Clock.DeltaFor(IgnoreTimeScale);
        if (elapsed <= 0)
            return;
        Settle();
        if (elapsed >= seconds)
        {
            Enabled = false;
            return;
        }
        rest = Transform.LocalPosition;
        var t = elapsed / seconds;
        var wave = MathF.Sin(t * swings * MathF.Tau) * (1 - t);
        offset = amplitude * wave;
        Transform.LocalPosition = rest + offset;
    }

    protected override void OnEnable() => rest = Transform.LocalPosition;

    protected override void OnDisable() => Settle();

    private void Settle()
    {
        // Whoever moved the object meanwhile keeps that movement; nobody did: it returns to the exact place.
        var place = Transform.LocalPosition;
        Transform.LocalPosition = place == rest + offset ? rest : place - offset;
        (rest, offset) = (Transform.LocalPosition, Vector3.Zero);
    }
}
