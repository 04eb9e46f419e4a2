using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Shakes an object around its position. A shake that replaces another one starts from the original position, so the object doesn't drift.
/// </summary>
public sealed class Shake : Component
{
    private Vector3 originalPosition;
    private Vector3 offset;
    private Vector3 amplitude;
    private float swingCount;
    private float seconds;
    private float elapsed;

    public bool IgnoreTimeScale { get; set; }

    /// <param name="swingCount">Number of oscillations.</param>
    public static Shake Begin(SceneObject it, Vector3 amplitude, float swingCount, float seconds, float delay = 0)
    {
        var shake = it.GetComponent<Shake>() ?? it.AddComponent<Shake>();
        shake.RestorePosition();
        (shake.amplitude, shake.swingCount, shake.seconds, shake.elapsed) = (amplitude, swingCount, seconds, -delay);
        shake.Enabled = true;
        return shake;
    }

    protected override void OnLateUpdate()
    {
        elapsed += World.Clock.GetDelta(IgnoreTimeScale);
        if (elapsed <= 0)
            return;
        RestorePosition();
        if (elapsed >= seconds)
        {
            Enabled = false;
            return;
        }
        originalPosition = Transform.LocalPosition;
        var t = elapsed / seconds;
        var wave = MathF.Sin(t * swingCount * MathF.Tau) * (1 - t);
        offset = amplitude * wave;
        Transform.LocalPosition = originalPosition + offset;
    }

    protected override void OnEnable() => originalPosition = Transform.LocalPosition;

    protected override void OnDisable() => RestorePosition();

    private void RestorePosition()
    {
        // If other code has moved the object meanwhile, that movement is kept. Otherwise the exact position is restored, without rounding errors.
        var position = Transform.LocalPosition;
        Transform.LocalPosition = position == originalPosition + offset ? originalPosition : position - offset;
        (originalPosition, offset) = (Transform.LocalPosition, Vector3.Zero);
    }
}
