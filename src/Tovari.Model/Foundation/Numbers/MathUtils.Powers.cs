using System.Numerics;

namespace Tovari;

public static partial class MathUtils
{
    /// <summary>The smallest integer whose square exceeds 63 bits.</summary>
    private const long SQUARE_LIMIT = 3037000500;

    public static float Pow(float x, int n)
    {
        var result = 1f;
        for (; n > 0; n >>= 1)
        {
            if ((n & 1) != 0)
                result *= x;
            x *= x;
        }
        return result;
    }

    public static int PowInt(int x, int n)
    {
        var result = 1;
        for (; n > 0; n >>= 1)
        {
            if ((n & 1) != 0)
                result *= x;
            x *= x;
        }
        return result;
    }

    /// <summary>
    /// Returns <paramref name="baseVal"/> × (x / 100)^n for n ≥ 0 and positive x and baseVal. Some results are wrong, because intermediate values
    /// overflow. They must stay so, because the server calculates prices in the same way.
    /// </summary>
    public static int PowPercentage(long x, long n, int baseVal)
    {
        long numerator = 1;
        long denominator = 1;
        long divisor = 100;
        for (; n > 0; n >>= 1)
        {
            if ((n & 1) != 0)
            {
                ScaleDown(ref numerator, ref denominator);
                ScaleDown(ref x, ref divisor);
                numerator *= x;
                denominator *= divisor;
            }
            ScaleDown(ref x, ref divisor);
            x *= x;
            divisor *= divisor;
        }

        while (numerator * baseVal <= 0)
        {
            numerator = (numerator + 5) / 10;
            denominator = (denominator + 5) / 10;
        }
        return (int)(numerator * baseVal / denominator);
    }

    /// <summary>Reduces numerator and denominator, with rounding, until the numerator can be squared without overflow.</summary>
    private static void ScaleDown(ref long numerator, ref long denominator)
    {
        while (numerator >= SQUARE_LIMIT)
        {
            numerator = (numerator + 50) / 100;
            denominator = (denominator + 50) / 100;
        }
    }

    /// <summary>The number of decimal digits less one; 0 for x ≤ 9.</summary>
    public static int Log10(int x)
    {
        var digits = 0;
        for (; x > 9; x /= 10)
            digits++;
        return digits;
    }

    /// <summary>Rounded down; 0 for x ≤ 1.</summary>
    public static int Log2(int x) => x <= 1 ? 0 : BitOperations.Log2((uint)x);

    /// <inheritdoc cref="Log2(int)"/>
    public static int Log2(uint x) => BitOperations.Log2(x);

    /// <summary>Rounded up: the number of bits for x different values. 0 for x ≤ 1.</summary>
    public static int CeilLog2(uint x) => x <= 1 ? 0 : 32 - BitOperations.LeadingZeroCount(x - 1);
}
