/*
 * Checks easing curves at three points, a Bezier control point and a numeric integral. Curves with
 * extra parameters are wrapped in lambdas that fix them, so one theory can sample them all as
 * functions of t.
 */
using System.Numerics;

namespace Tovari;

public class InterpolateTests
{
    /// <summary>Curves with their values at 0, 0.5 and 1.</summary>
    public static TheoryData<string, Func<float, float>, float[]> Curves => new()
    {
        { "half smooth", InterpolateUtils.HalfSmoothStep, [1, 1.6875f, 2] },
        { "expo", InterpolateUtils.ExpoStep, [0, 0.5f, 1] },
        { "bump", t => InterpolateUtils.DoubleSmoothStep(t, 0.5f), [0, 1, 0] },
        { "slow bump", t => InterpolateUtils.DoubleSmoothStepSlow(t, 0.5f), [0, 1, 0] },
        { "half linear", t => InterpolateUtils.HalfSmoothHalfLinearDoubleStep(t, 0.5f), [0.5f, 1, 0] },
        { "triple", t => InterpolateUtils.TripleSmoothStep(t, 0.2f, 0.5f, 0.3f), [0, 0.3f, 0] },
        { "quadruple", t => InterpolateUtils.QuadrupleSmoothStep(t, 0.25f, 0.5f, 1 / 3f, 0.7f), [0, 0.7f, 0] },
    };

    [Theory]
    [MemberData(nameof(Curves))]
    public void Interpolation_curves_have_their_fixed_values_at_start_middle_and_end(string name, Func<float, float> curve, float[] atStartMiddleEnd)
    {
        for (var i = 0; i < 3; i++)
            Assert.True(Math.Abs(atStartMiddleEnd[i] - curve(i * 0.5f)) < 1e-4f, $"{name} at {i * 0.5f} has the wrong value {curve(i * 0.5f)}");
    }

    [Fact]
    public void An_adjusted_Bezier_curve_passes_through_the_given_midpoint()
    {
        Vector3 a = new(0, 0, 0), b = new(3, 5, 1), c = new(8, -2, 4);
        // A quadratic curve is at (a + 2m + c) / 4 halfway, so m must be 2b - (a + c) / 2, here
        // (2, 11, 0).
        var middle = InterpolateUtils.GetAdjustedBezierMidpoint(a, b, c);
        Assert.True(Vector3.Distance(b, InterpolateUtils.CalculateBezier(a, middle, c, 0.5f)) < 1e-5f);
    }

    /// <summary>
    /// The exact integral of x is (to² - from²) / 2, negative when the bounds run backwards. At
    /// five decimals 0.000008 rounds to 0.00001, so a skipped short step, giving 0, would fail.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0.5f)]
    [InlineData(0, 0.004f, 0.000008f)]
    [InlineData(1, 0.995f, -0.0049875f)]
    public void Approximate_integrals_include_the_last_partial_step(float from, float to, float expected)
        => Assert.Equal(expected, InterpolateUtils.ApproximateIntegral(x => x, from, to), 5);
}
