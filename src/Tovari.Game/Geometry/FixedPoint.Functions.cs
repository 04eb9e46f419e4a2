namespace Tovari;

public readonly partial struct FixedPoint
{
    /// <summary>Powers of ten from here on leave the range.</summary>
    private const int EXP_10_LIMIT = 1772;

    public FixedPoint Abs() => new(MathUtils.Abs(v));

    public FixedPoint Clamp(FixedPoint min, FixedPoint max) => MathUtils.Clamp(this, min, max);

    /// <summary>Meaningful below 32768; 0 for negative values.</summary>
    public FixedPoint Sqrt() => new(MathUtils.Sqrt(v << FP));

    /// <summary>3t² − 2t³ for t in 0 … 1; not clamped outside.</summary>
    public FixedPoint SmoothStep() => new((v * v * (768 - 2 * v)) >> 16);

    public static FixedPoint Pow(FixedPoint x, int n)
    {
        var result = 256;
        var square = x.v;
        for (; n > 0; n >>= 1)
        {
            if ((n & 1) != 0)
                result = (result * square + HALF_INTERNAL) >> FP;
            square = (square * square + HALF_INTERNAL) >> FP;
        }
        return new(result);
    }

    public static FixedPoint Exp10(FixedPoint exp)
    {
        if (exp.v <= -EXP_10_LIMIT)
            return ZERO;
        if (exp.v < 0)
            return new(65536 / Exp10(-exp).v);
        if (exp.v >= EXP_10_LIMIT)
            return MAX_VALUE;

        var wholePower = MathUtils.PowInt(10, exp.v >> FP);
        var f = exp.v & CEIL_FACTOR;
        if (f == 0)
            return new(wholePower << FP);

        // A cubic through 10^0 … 10^1, scaled by 65536.
        var t = 949 * f - 33792;
        t = ((t * f) >> FP) + 236800;
        t = ((t * f) >> FP) + 142592;
        t = ((t * f) >> FP) + 65792;
        return new(wholePower * (t >> FP));
    }

    /// <summary>Spaces out the rows of a formation: half of (raw + a damped smooth step of raw), over raw, in 1/256.</summary>
    public static int HalfReducedSmoothStepDifference(int raw)
    {
        if (raw <= 0)
            return 256;
        var step = (raw * raw * (768 - raw)) >> 18;
        return ((raw + 2 * step) << 7) / raw;
    }

    public static bool AreIntegerPartsDifferent(FixedPoint a, FixedPoint b) => (uint)(a.v ^ b.v) > CEIL_FACTOR;

    /// <summary>Meaningful while the sum of the squared raw values stays below 2^31 (both below 128, for example).</summary>
    public static FixedPoint Vector2Magnitude(FixedPoint a, FixedPoint b) =>
        new(MathUtils.Sqrt(a.v * a.v + b.v * b.v));

    /// <summary>
    /// The length that battles use in three dimensions. The third component enters doubled, not squared:
    /// the server computes it this way too, and results must agree.
    /// </summary>
    public static FixedPoint Vector3Magnitude(FixedPoint a, FixedPoint b, FixedPoint c) =>
        new(MathUtils.Sqrt(a.v * a.v + b.v * b.v + 2 * c.v));

    public static FixedPoint SafeMultiply(FixedPoint a, FixedPoint b) => Saturate(((long)a.v * b.v) >> FP);

    public static FixedPoint SafeMultiplyAndDivide(FixedPoint a, FixedPoint b, int div) =>
        Saturate(((long)a.v * b.v / div) >> FP);

    private static FixedPoint Saturate(long raw)
    {
        if (raw > int.MaxValue)
            return MAX_VALUE;
        return raw < int.MinValue ? MIN_VALUE : new((int)raw);
    }
}
