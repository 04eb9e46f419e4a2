using System.Numerics;

namespace Tovari;

/// <summary>Curves for animations. They use floats and must not influence the result of a battle.</summary>
public class InterpolateUtils
{
    private const float IntegralStep = 0.01f;
    private const float HalfIntegralStep = 0.005f;

    /// <summary>From 0 to 1, flat at both ends.</summary>
    public static float SmoothStepBase(float t) => t * t * (t * -2 + 3);

    /// <summary>The second half of the smooth step, scaled to rise from 1 to 2.</summary>
    public static float HalfSmoothStep(float t) => 2 * SmoothStepBase(0.5f * t + 0.5f);

    /// <summary>From 1 to 2, like <see cref="HalfSmoothStep"/>, but steeper at the start.</summary>
    public static float SuperHalfSmoothStep(float t) => 2 * SmoothStepBase(SmoothStepBase(0.5f * t + 0.5f));

    /// <summary>Rises to 1 at <paramref name="mid"/> and falls back to 0.</summary>
    public static float DoubleSmoothStep(float t, float mid)
        => t <= mid ? SmoothStepBase(t / mid) : 1 - SmoothStepBase((t - mid) / (1 - mid));

    /// <summary>From 0 to 1, slow at the ends and steep in the middle.</summary>
    public static float ExpoStep(float t)
    {
        // 2 ln 101, so that both branches return 0.5 in the middle.
        const float rate = 9.230241f;
        return t <= 0.5f ? (MathF.Exp(rate * t) - 1) * 0.005f : 1 - (MathF.Exp(rate * (1 - t)) - 1) * 0.005f;
    }

    public static float DoubleExpoStep(float t, float mid) => t <= mid ? ExpoStep(t / mid) : 1 - ExpoStep((t - mid) / (1 - mid));

    /// <summary>Rises from 0 to 1 and slows down towards the end.</summary>
    public static float SlowDown(float t) => (2 - t) * t;

    /// <summary>Like <see cref="DoubleSmoothStep"/>, but falls faster at first and slower towards the end.</summary>
    public static float DoubleSmoothStepSlow(float t, float mid)
        => t <= mid ? SmoothStepBase(t / mid) : 1 - SmoothStepBase(SlowDown((t - mid) / (1 - mid)));

    /// <summary>Rises smoothly from 0.5 to 1 at <paramref name="mid"/>, then falls linearly to 0.</summary>
    public static float HalfSmoothHalfLinearDoubleStep(float t, float mid)
        => t <= mid ? SmoothStepBase(0.5f * (t / mid) + 0.5f) : 1 - (t - mid) / (1 - mid);

    /// <summary>Rises and falls twice. The second peak has the height <paramref name="secondScaling"/>.</summary>
    public static float QuadrupleSmoothStep(float t, float mid, float submid1, float submid2, float secondScaling)
        => t <= mid ? DoubleSmoothStep(t / mid, submid1) : secondScaling * DoubleSmoothStep((t - mid) / (1 - mid), submid2);

    /// <summary>Rises to 1 at <paramref name="mid1"/>, falls to <paramref name="bottom"/> at <paramref name="mid2"/>, then to 0.</summary>
    public static float TripleSmoothStep(float t, float mid1, float mid2, float bottom)
    {
        if (t <= mid1)
            return SmoothStepBase(t / mid1);
        if (t <= mid2)
            return 1 - (1 - bottom) * SmoothStepBase((t - mid1) / (mid2 - mid1));
        return bottom - SmoothStepBase((t - mid2) / (1 - mid2)) * bottom;
    }

    /// <summary>Returns the control point for a Bézier curve from p1 to p3 that passes through p2 at t = 0.5.</summary>
    public static Vector3 GetAdjustedBezierMidpoint(Vector3 p1, Vector3 p2, Vector3 p3) => 2 * p2 - (p1 + p3) * 0.5f;

    public static Vector3 CalculateBezier(Vector3 p1, Vector3 p2, Vector3 p3, float t)
        => ((1 - t) * p1 + (t + t) * p2) * (1 - t) + t * t * p3;

    /// <summary>Returns the control points after and before p2 for a smooth curve through p1, p2 and p3.</summary>
    public static Pair<Vector3, Vector3> GetMatchingMidpoints(Vector3 p1, Vector3 p2, Vector3 p3)
    {
        var d = (p3 - p1) * 0.25f;
        return new Pair<Vector3, Vector3>(p2 + d, p2 - d);
    }

    /// <summary>Returns the control point after p2 for a smooth curve. pm1 is the control point before p2.</summary>
    public static Vector3 GetMatchingSecondMidpoint(Vector2 p1, Vector2 pm1, Vector2 p2, Vector2 p3) => new(2 * p2 - pm1, 0);

    public static float ApproximateIntegral(Func<float, float> f, float T1, float T2)
    {
        var x = T1 + HalfIntegralStep;
        var last = T2 - HalfIntegralStep;
        var sum = 0f;
        while (x <= last)
        {
            sum += f(x);
            x += IntegralStep;
        }
        var restStart = x - HalfIntegralStep;
        var restWidth = T2 - restStart;
        return sum * IntegralStep + restWidth * f(restStart + restWidth * 0.5f);
    }
}
