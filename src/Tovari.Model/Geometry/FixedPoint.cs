using System.Globalization;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>
/// A signed number with 8 fraction bits. The operators calculate in 32 bits and wrap around on overflow, for example if the product of two such
/// numbers reaches 32768. The <c>Safe</c> methods calculate in 64 bits and clamp the result. <see cref="Create"/> scales an integer; the explicit
/// conversions from integers use it as the raw value.
/// </summary>
[JsonConverter(typeof(FixedPointSerializer))]
public readonly struct FixedPoint : IEquatable<FixedPoint>, IComparable<FixedPoint>
{
    /// <summary>Number of fraction bits.</summary>
    public const int FP = 8;
    public const int INT_MASK = -1 << FP;
    public const int HALF_INTERNAL = 1 << (FP - 1);
    /// <summary>Mask of the fraction bits. Also added to raw values to round them up.</summary>
    public const int CEIL_FACTOR = (1 << FP) - 1;

    public static readonly FixedPoint ZERO = new(0);
    public static readonly FixedPoint ONE = new(256);
    public static readonly FixedPoint HALF = new(128);
    public static readonly FixedPoint MINUS_HALF = new(-128);
    public static readonly FixedPoint TWO = new(512);
    public static readonly FixedPoint THREE = new(768);
    public static readonly FixedPoint MINUS_ONE = new(-256);
    public static readonly FixedPoint MAX_VALUE = new(int.MaxValue);
    /// <summary>One above the smallest raw value, so that it can be negated.</summary>
    public static readonly FixedPoint MIN_VALUE = new(-int.MaxValue);
    public static readonly FixedPoint SMALLEST_FRACTION = new(1);
    public static readonly FixedPoint HUNDRED = new(25600);
    public static readonly FixedPoint SQRT_2 = new(362);
    public static readonly FixedPoint INV_SQRT_2 = new(181);
    public static readonly FixedPoint SQRT_2_MINUS_1 = new(106);
    public static readonly FixedPoint LN_10 = new(589);

    private readonly int v;

    // Angles in radians as raw values: a quarter turn is π / 2 × 256 ≈ 402.
    private const int QuarterTurn = 402;
    private const int HalfTurn = 2 * QuarterTurn;
    private const int FullTurn = 2 * HalfTurn;

    public static readonly FixedPoint PI = new(HalfTurn);
    public static readonly FixedPoint TWO_PI = new(FullTurn);
    public static readonly FixedPoint HALF_PI = new(QuarterTurn);
    public static readonly FixedPoint THIRD_PI = new(268);
    public static readonly FixedPoint QUARTER_PI = new(201);
    public static readonly FixedPoint THREE_HALVES_PI = new(1206);
    public static readonly FixedPoint EIGHT_OVER_PI = new(652);

    // The tables are rounded from doubles. No value is so close to a half that processors could round it differently.
    private static readonly int[] SIN_LUT = BuildTable(QuarterTurn + 1, x => Math.Sin(x));
    private static readonly int[] ATAN_LUT = BuildTable(257, x => Math.Atan(x));

    /// <summary>From this raw exponent on, <see cref="Exp10"/> returns <see cref="MAX_VALUE"/>.</summary>
    private const int EXP_10_LIMIT = 1772;

    private FixedPoint(int raw) => v = raw;

    public static FixedPoint Create(int val) => new(val << FP);

    public static FixedPoint CreateFromRaw(int val) => new(val);

    public static FixedPoint CreateFromFloat(float val) => new((int)(val * 256f + 0.5f));

    public int GetRaw() => v;

    /// <summary>Rounds toward minus infinity.</summary>
    public int ToInt() => v >> FP;

    public int RoundToInt() => (v + HALF_INTERNAL) >> FP;

    public int ToIntCeil() => (v + CEIL_FACTOR) >> FP;

    public float ToFloat() => v * (1f / 256f);

    public FixedPoint Floor() => new(v & INT_MASK);

    public FixedPoint Ceil() => new((v + CEIL_FACTOR) & INT_MASK);

    public FixedPoint GetIntegerPart() => Floor();

    /// <summary>Returns the value minus <see cref="Floor"/>, for example 0.75 for −0.25.</summary>
    public FixedPoint GetFractionalPart() => new(v & CEIL_FACTOR);

    public FixedPoint Clone() => this;

    public bool Equals(FixedPoint other) => v == other.v;

    public override bool Equals(object? obj) => obj is FixedPoint other && v == other.v;

    public override int GetHashCode() => v;

    /// <summary>The result can be wrong if the raw values differ by 2^31 or more.</summary>
    public int CompareTo(FixedPoint other) => v - other.v;

    public override string ToString() =>
        v.ToString(CultureInfo.InvariantCulture) + "(" + ToFloat().ToString("G7", CultureInfo.InvariantCulture) + ")";

    public static FixedPoint Sin(FixedPoint t) => t.v < 0 ? new(-SinOfPositive(-t.v)) : new(SinOfPositive(t.v));

    public static FixedPoint Cos(FixedPoint t) => Sin(new(t.v + QuarterTurn));

    /// <summary>Returns the angle of the vector (x, y), −π … π. Unlike in <c>Math.Atan2</c>, x is the first parameter.</summary>
    public static FixedPoint ATan2(FixedPoint x, FixedPoint y)
    {
        var ax = MathUtils.Abs(x.v);
        var ay = MathUtils.Abs(y.v);
        if (ax == 0 && ay == 0)
            return ZERO;

        var angle = ax > ay ? ATAN_LUT[(ay << FP) / ax] : QuarterTurn - ATAN_LUT[(ax << FP) / ay];
        if (x.v < 0)
            angle = HalfTurn - angle;
        return new(y.v < 0 ? -angle : angle);
    }

    private static int SinOfPositive(int t)
    {
        if (t >= FullTurn)
            t %= FullTurn;
        if (t > HalfTurn)
            return -SinOfPositive(t - HalfTurn);
        return SIN_LUT[t <= QuarterTurn ? t : HalfTurn - t];
    }

    private static int[] BuildTable(int length, Func<double, double> function)
    {
        var table = new int[length];
        for (var i = 0; i < length; i++)
            table[i] = (int)Math.Floor(256 * function(i / 256.0) + 0.5);
        return table;
    }

    public FixedPoint Abs() => new(MathUtils.Abs(v));

    public FixedPoint Clamp(FixedPoint min, FixedPoint max) => MathUtils.Clamp(this, min, max);

    /// <summary>Valid from −32768 to 32767. Returns 0 for negative values.</summary>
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

        // Approximates 10^(f / 256) by a cubic polynomial, scaled by 65536.
        var t = 949 * f - 33792;
        t = ((t * f) >> FP) + 236800;
        t = ((t * f) >> FP) + 142592;
        t = ((t * f) >> FP) + 65792;
        return new(wholePower * (t >> FP));
    }

    /// <summary>
    /// Returns a factor for the distances in a formation, times 256: 0.5 + (3t − t²) / 4 for t = raw / 256, or 1 if raw isn't positive.
    /// </summary>
    public static int HalfReducedSmoothStepDifference(int raw)
    {
        if (raw <= 0)
            return 256;
        var step = (raw * raw * (768 - raw)) >> 18;
        return ((raw + 2 * step) << 7) / raw;
    }

    public static bool AreIntegerPartsDifferent(FixedPoint a, FixedPoint b) => (uint)(a.v ^ b.v) > CEIL_FACTOR;

    /// <summary>Valid if the sum of the squared raw values is below 2^31, for example if both values are from −127 to 127.</summary>
    public static FixedPoint Vector2Magnitude(FixedPoint a, FixedPoint b) =>
        new(MathUtils.Sqrt(a.v * a.v + b.v * b.v));

    /// <summary>
    /// Returns the length of a vector, but with the third component doubled instead of squared. Correcting this would change the results of battles.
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

    public static explicit operator int(FixedPoint a) => a.v >> FP;
    public static explicit operator long(FixedPoint a) => a.v >> FP;
    public static explicit operator FixedPoint(int raw) => new(raw);
    public static explicit operator FixedPoint(long raw) => new((int)raw);

    public static FixedPoint operator +(FixedPoint a, FixedPoint b) => new(a.v + b.v);
    public static FixedPoint operator +(FixedPoint a, int b) => new(a.v + (b << FP));
    public static FixedPoint operator +(int a, FixedPoint b) => new((a << FP) + b.v);

    public static FixedPoint operator -(FixedPoint a) => new(-a.v);
    public static FixedPoint operator -(FixedPoint a, FixedPoint b) => new(a.v - b.v);
    public static FixedPoint operator -(FixedPoint a, int b) => new(a.v - (b << FP));
    public static FixedPoint operator -(int a, FixedPoint b) => new((a << FP) - b.v);

    public static FixedPoint operator *(FixedPoint a, FixedPoint b) => new((a.v * b.v) >> FP);
    public static FixedPoint operator *(FixedPoint a, int b) => new(a.v * b);
    public static FixedPoint operator *(int a, FixedPoint b) => new(a * b.v);

    public static FixedPoint operator /(FixedPoint a, FixedPoint b) => new(DivideWithOverflow(a.v << FP, b.v));
    public static FixedPoint operator /(FixedPoint a, int b) => new(DivideWithOverflow(a.v, b));
    public static FixedPoint operator /(int a, FixedPoint b) => new(DivideWithOverflow(a << (2 * FP), b.v));

    public static FixedPoint operator ^(FixedPoint a, FixedPoint b) => new(a.v ^ b.v);
    public static FixedPoint operator ^(FixedPoint a, int b) => new(a.v ^ b);
    public static FixedPoint operator ^(int a, FixedPoint b) => new(a ^ b.v);

    public static FixedPoint operator <<(FixedPoint a, int n) => new(a.v << n);
    public static FixedPoint operator >>(FixedPoint a, int n) => new(a.v >> n);

    public static bool operator ==(FixedPoint a, FixedPoint b) => a.v == b.v;
    public static bool operator !=(FixedPoint a, FixedPoint b) => a.v != b.v;
    public static bool operator <(FixedPoint a, FixedPoint b) => a.v < b.v;
    public static bool operator >(FixedPoint a, FixedPoint b) => a.v > b.v;
    public static bool operator <=(FixedPoint a, FixedPoint b) => a.v <= b.v;
    public static bool operator >=(FixedPoint a, FixedPoint b) => a.v >= b.v;

    public static bool operator ==(FixedPoint a, int b) => a.v == b << FP;
    public static bool operator !=(FixedPoint a, int b) => a.v != b << FP;
    public static bool operator <(FixedPoint a, int b) => a.v < b << FP;
    public static bool operator >(FixedPoint a, int b) => a.v > b << FP;
    public static bool operator <=(FixedPoint a, int b) => a.v <= b << FP;
    public static bool operator >=(FixedPoint a, int b) => a.v >= b << FP;

    // int.MinValue / -1 would throw an exception, but has to wrap like the other operators.
    private static int DivideWithOverflow(int a, int b) => b == -1 ? -a : a / b;
}
