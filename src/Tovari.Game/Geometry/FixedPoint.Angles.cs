namespace Tovari;

/// <summary>Angles are radians; a full turn is exactly <see cref="TWO_PI"/>, 1608 raw units.</summary>
public readonly partial struct FixedPoint
{
    public static readonly FixedPoint PI = new(804);
    public static readonly FixedPoint TWO_PI = new(1608);
    public static readonly FixedPoint HALF_PI = new(402);
    public static readonly FixedPoint THIRD_PI = new(268);
    public static readonly FixedPoint QUARTER_PI = new(201);
    public static readonly FixedPoint THREE_HALVES_PI = new(1206);
    public static readonly FixedPoint EIGHT_OVER_PI = new(652);

    // The tables are rounded from doubles. No entry lies near a half, so every processor rounds them alike.
    private static readonly int[] SIN_LUT = BuildTable(403, x => Math.Sin(x));
    private static readonly int[] ATAN_LUT = BuildTable(257, x => Math.Atan(x));

    public static FixedPoint Sin(FixedPoint t) => t.v < 0 ? new(-SinOfPositive(-t.v)) : new(SinOfPositive(t.v));

    public static FixedPoint Cos(FixedPoint t) => Sin(new(t.v + 402));

    /// <summary>The angle of the vector (x, y), −π … π. Note the order of the operands.</summary>
    public static FixedPoint ATan2(FixedPoint x, FixedPoint y)
    {
        var ax = MathUtils.Abs(x.v);
        var ay = MathUtils.Abs(y.v);
        if (ax == 0 && ay == 0)
            return ZERO;

        var angle = ax > ay ? ATAN_LUT[(ay << FP) / ax] : 402 - ATAN_LUT[(ax << FP) / ay];
        if (x.v < 0)
            angle = 804 - angle;
        return new(y.v < 0 ? -angle : angle);
    }

    private static int SinOfPositive(int t)
    {
        if (t >= 1608)
            t %= 1608;
        if (t <= 402)
            return SIN_LUT[t];
        if (t <= 804)
            return SIN_LUT[804 - t];
        return t <= 1206 ? -SIN_LUT[t - 804] : -SIN_LUT[1608 - t];
    }

    private static int[] BuildTable(int length, Func<double, double> function)
    {
        var table = new int[length];
        for (var i = 0; i < length; i++)
            table[i] = (int)Math.Floor(256 * function(i / 256.0) + 0.5);
        return table;
    }
}
