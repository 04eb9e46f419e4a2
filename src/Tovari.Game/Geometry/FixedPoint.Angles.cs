namespace Tovari;

/// <summary>Angles are radians; a full turn is exactly <see cref="TWO_PI"/>, 1608 raw units.</summary>
public readonly partial struct FixedPoint
{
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

    // The tables are rounded from doubles. No entry lies near a half, so every processor rounds them alike.
    private static readonly int[] SIN_LUT = BuildTable(QuarterTurn + 1, x => Math.Sin(x));
    private static readonly int[] ATAN_LUT = BuildTable(257, x => Math.Atan(x));

    public static FixedPoint Sin(FixedPoint t) => t.v < 0 ? new(-SinOfPositive(-t.v)) : new(SinOfPositive(t.v));

    public static FixedPoint Cos(FixedPoint t) => Sin(new(t.v + QuarterTurn));

    /// <summary>The angle of the vector (x, y), −π … π. Note the order of the operands.</summary>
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
}
