using System.Globalization;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>
/// A signed number with 8 fraction bits. Results wrap in 32 bits, except those of the <c>Safe</c> operations.
/// <see cref="Create"/> scales an integer; the explicit conversions from integers take it as the raw value.
/// </summary>
[JsonConverter(typeof(FixedPointSerializer))]
public readonly partial struct FixedPoint : IEquatable<FixedPoint>, IComparable<FixedPoint>
{
    public const int FP = 8;
    public const int INT_MASK = -1 << FP;
    public const int HALF_INTERNAL = 1 << (FP - 1);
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

    /// <summary>The distance above <see cref="Floor"/>: never negative.</summary>
    public FixedPoint GetFractionalPart() => new(v & CEIL_FACTOR);

    public FixedPoint Clone() => this;

    public bool Equals(FixedPoint other) => v == other.v;

    public override bool Equals(object? obj) => obj is FixedPoint other && v == other.v;

    public override int GetHashCode() => v;

    /// <summary>Only the sign counts, and it is wrong for operands more than 2^31 raw apart.</summary>
    public int CompareTo(FixedPoint other) => v - other.v;

    public override string ToString() =>
        v.ToString(CultureInfo.InvariantCulture) + "(" + ToFloat().ToString("G7", CultureInfo.InvariantCulture) + ")";
}
