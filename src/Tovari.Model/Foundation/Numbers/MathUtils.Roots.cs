namespace Tovari;

public static partial class MathUtils
{
    /// <summary>
    /// Returns the rounded square root; 0 for x ≤ 0. Some results are 1 too high. They must stay so, because battles depend on them.
    /// </summary>
    public static int Sqrt(int x)
    {
        if (x < 1)
            return 0;
        if (x <= 6)
            return (2 + ((x + 1) >> 1)) >> 1;

        var a = EstimateSqrt(x);
        // Unsigned, because the sum can exceed the largest signed integer.
        var quotientRoundedUp = (int)(((uint)x + (uint)a - 1) / (uint)a);
        return (a + quotientRoundedUp) >> 1;
    }

    /// <summary>Returns an estimate of √x, which <see cref="Sqrt"/> improves by one step of Heron's method.</summary>
    private static int EstimateSqrt(int x)
    {
        if (x <= 15)
            return 3;
        if (x <= 66)
            return 6;
        if (x <= 252)
            return 12;

        var b = GetInitialSqrtGuess(x);
        var guess = (x / b + b) >> 1;
        return x <= 65535 ? guess : (x / guess + guess) >> 1;
    }

    /// <summary>Returns a first estimate of √x. The constants are the roots of 2⁹, 2¹¹, 2¹³ and so on, rounded.</summary>
    private static int GetInitialSqrtGuess(int x)
    {
        if (x < 1 << 16)
        {
            if (x < 1 << 12)
                return x < 1 << 10 ? 23 : 45;
            return x < 1 << 14 ? 91 : 181;
        }
        if (x < 1 << 24)
        {
            if (x < 1 << 20)
                return x < 1 << 18 ? 362 : 724;
            return x < 1 << 22 ? 1448 : 2896;
        }
        if (x < 1 << 28)
            return x < 1 << 26 ? 5793 : 11585;
        return x < 1 << 30 ? 23170 : 46341;
    }

    /// <summary>The largest r with r³ ≤ x.</summary>
    public static int Cbrt(uint x)
    {
        uint root = 0;
        for (var shift = 30; shift >= 0; shift -= 3)
        {
            root *= 2;
            var step = 3 * root * (root + 1) + 1;
            if (x >> shift < step)
                continue;
            x -= step << shift;
            root++;
        }
        return (int)root;
    }

    /// <summary>Returns a fast approximation of √(dx² + dy²).</summary>
    public static int ApproximateDistance(int dx, int dy)
    {
        var ax = Abs(dx);
        var ay = Abs(dy);
        var max = Max(ax, ay);
        var min = Min(ax, ay);
        var approx = min * 441 + max * 1007;
        if (max < min << 4)
            approx -= max * 40;
        return (approx + 512) >> 10;
    }

    /// <inheritdoc cref="ApproximateDistance(int, int)"/>
    public static FixedPoint ApproximateDistance(FixedPoint dx, FixedPoint dy) =>
        (FixedPoint)ApproximateDistance(dx.GetRaw(), dy.GetRaw());
}
