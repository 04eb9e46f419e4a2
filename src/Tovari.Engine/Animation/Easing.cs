namespace Tovari.Engine;

public static class Easing
{
    /// <summary>Returns the eased progress for a linear progress from 0 to 1. <c>BackIn</c> and <c>BackOut</c> leave this range in between.</summary>
    public static float Apply(this Ease ease, float t) => ease switch
    {
        Ease.SineIn => 1 - MathF.Cos(t * MathF.PI / 2),
        Ease.SineOut => MathF.Sin(t * MathF.PI / 2),
        Ease.SineInOut => (1 - MathF.Cos(t * MathF.PI)) / 2,
        Ease.QuadIn => t * t,
        Ease.QuadOut => 1 - Power(1 - t, 2),
        Ease.QuadInOut => EaseInOut(t, 2),
        Ease.CubicIn => t * t * t,
        Ease.CubicOut => 1 - Power(1 - t, 3),
        Ease.CubicInOut => EaseInOut(t, 3),
        Ease.QuartIn => Power(t, 4),
        Ease.QuartOut => 1 - Power(1 - t, 4),
        Ease.QuartInOut => EaseInOut(t, 4),
        Ease.BackIn => Back(t),
        Ease.BackOut => 1 - Back(1 - t),
        Ease.BounceIn => 1 - Bounce(1 - t),
        Ease.BounceOut => Bounce(t),
        _ => t,
    };

    private static float Power(float t, int exponent) => exponent == 2 ? t * t : exponent == 3 ? t * t * t : t * t * t * t;

    private static float EaseInOut(float t, int exponent)
        => t < 0.5f ? Power(2 * t, exponent) / 2 : 1 - Power(2 - 2 * t, exponent) / 2;

    /// <summary>Falls to -0.1 first, then rises to 1.</summary>
    private static float Back(float t) => t * t * (2.70158f * t - 1.70158f);

    /// <summary>Rises to 1, then bounces back three times, each time less.</summary>
    private static float Bounce(float t)
    {
        // The rise lasts 1 unit of time, the bounces 1, 0.5 and 0.25, so the total is 2.75. All are parabolas with the same steepness, 2.75².
        const float steepness = 7.5625f;
        const float totalDuration = 2.75f;
        if (t < 1 / totalDuration)
            return steepness * t * t;
        if (t < 2 / totalDuration)
            return steepness * (t -= 1.5f / totalDuration) * t + 0.75f;
        if (t < 2.5f / totalDuration)
            return steepness * (t -= 2.25f / totalDuration) * t + 0.9375f;
        return steepness * (t -= 2.625f / totalDuration) * t + 0.984375f;
    }
}
