/*
 * Checks integer maths helpers against fixed numbers, defining inequalities and, for square roots,
 * a second implementation. Several expected values are deliberately not the mathematically exact
 * ones, such as the rounded roots, the estimated distances and the overflowing power. A more
 * precise implementation would therefore fail here. ComputeExpectedSqrt supplies the roots for the
 * sweep, and the theory below it pins a few of them as constants.
 */
namespace Tovari;

public class MathUtilsTests
{
    [Fact]
    public void Integer_square_roots_match_the_reference_algorithm()
    {
        for (var x = 0; x < 1 << 18; x++)
            Check(x);
        // The counter is a long because an int would wrap past int.MaxValue and the loop would not
        // end.
        for (long x = 1 << 18; x <= int.MaxValue; x += 4099)
            Check((int)x);
        for (var x = int.MaxValue; x > int.MaxValue - 60000; x--)
            Check(x);

        static void Check(int x)
        {
            var root = MathUtils.Sqrt(x);
            // The second condition also guards the reference: a root must be the rounded-down one
            // or one above it.
            if (root != ComputeExpectedSqrt(x) || root != (int)Math.Sqrt(x) && root != (int)Math.Sqrt(x) + 1)
                Assert.Fail($"Sqrt({x}) returned the wrong root {root}");
        }
    }

    /// <summary>
    /// Roots are not rounded to the nearest integer: 19 has the root 4.36 but gives 5, while 17
    /// gives 4.
    /// </summary>
    [Theory]
    [InlineData(-5, 0)]
    [InlineData(2, 1)]
    [InlineData(3, 2)]
    [InlineData(17, 4)]
    [InlineData(19, 5)]
    [InlineData(55, 8)]
    [InlineData(67, 9)]
    [InlineData(1000, 32)]
    [InlineData(65535, 256)]
    [InlineData(131072, 362)]
    [InlineData(12345678, 3514)]
    [InlineData(2147395599, 46340)]
    [InlineData(int.MaxValue, 46341)]
    public void Square_roots_have_their_fixed_values(int x, int root) => Assert.Equal(root, MathUtils.Sqrt(x));

    [Fact]
    public void Sums_and_products_stop_at_the_limits()
    {
        Assert.Equal(int.MaxValue, MathUtils.SafeAdd(int.MaxValue, 1));
        Assert.Equal(int.MinValue, MathUtils.SafeAdd(int.MinValue, -1));
        // The exact sum fits, so nothing is clamped even though both operands are limits.
        Assert.Equal(-1, MathUtils.SafeAdd(int.MinValue, int.MaxValue));
        Assert.Equal(long.MaxValue, MathUtils.SafeAdd(long.MaxValue, 1L));
        Assert.Equal(long.MinValue, MathUtils.SafeAdd(long.MinValue, -1L));
        Assert.Equal(-1L, MathUtils.SafeAdd(long.MinValue, long.MaxValue));
        Assert.Equal(ushort.MaxValue, MathUtils.SafeAdd(ushort.MaxValue, (ushort)1));
        Assert.Equal(int.MinValue, MathUtils.SafeMultiply(65536, -65536));
        Assert.Equal(int.MaxValue, MathUtils.SafeMultiplyAndDivide(int.MaxValue, 3, 2));
        // -3 / 2 is cut towards zero, giving -1 and not -2.
        Assert.Equal(-1, MathUtils.SafeMultiplyAndDivide(-3, 1, 2));
        // int has no positive counterpart for its minimum, so Abs returns it unchanged, still
        // negative.
        Assert.Equal(int.MinValue, MathUtils.Abs(int.MinValue));
    }

    [Fact]
    public void Integer_logarithms_and_cube_roots_are_rounded_correctly()
    {
        // The values sit next to powers of two, the cubes 8 and 27, and the limits of int and
        // uint.
        uint[] values = [0, 1, 2, 3, 4, 5, 7, 8, 9, 26, 27, 28, 1 << 20, 0x7FFFFFFF, 0x80000000, 0x80000001, uint.MaxValue];
        foreach (var x in values)
        {
            var root = (ulong)MathUtils.Cbrt(x);
            // The root is rounded down. ulong is needed because 1626 cubed, the upper check for
            // uint.MaxValue, exceeds 32 bits.
            Assert.True(root * root * root <= x && (root + 1) * (root + 1) * (root + 1) > x);
            if (x == 0)
                continue;
            Assert.True(1UL << MathUtils.Log2(x) <= x && 2UL << MathUtils.Log2(x) > x);
            // CeilLog2 rounds up, so 5 gives 3, as 4 < 5 <= 8. For 1 the exponent is 0, and the
            // lower check would shift by -1.
            Assert.True(1UL << MathUtils.CeilLog2(x) >= x && (x == 1 || 1UL << (MathUtils.CeilLog2(x) - 1) < x));
        }
        Assert.Equal([0, 0, 0, 1, 8, 9], new[] { -7, 0, 9, 10, 999999999, 1000000000 }.Select(MathUtils.Log10));
        Assert.Equal(0, MathUtils.Log2(-1));
    }

    /// <summary>
    /// baseVal is multiplied n times by x percent: 1000, 1100, 1210, 1331. Fractions are kept until
    /// the end: 95 percent four times gives 814.5 and so 814, while cutting at each step would give
    /// 813.
    /// </summary>
    [Theory]
    [InlineData(110, 3, 1000, 1331)]
    [InlineData(110, 0, 1000, 1000)]
    [InlineData(150, 10, 100, 5766)]
    [InlineData(95, 4, 1000, 814)]
    [InlineData(105, 50, 1000, 399)] // overflows, as it does on the server
    public void Percentage_powers_have_their_fixed_values(long x, long n, int baseVal, int result) =>
        Assert.Equal(result, MathUtils.PowPercentage(x, n, baseVal));

    [Theory]
    [InlineData(3, 4, 5)]
    [InlineData(0, 10, 10)]
    [InlineData(-10, 0, 10)]
    public void Estimated_distances_have_their_fixed_values(int dx, int dy, int distance) =>
        Assert.Equal(distance, MathUtils.ApproximateDistance(dx, dy));

    [Fact]
    public void Estimated_distances_stay_within_five_percent()
    {
        // Starting at 100 keeps the divisor above zero and leaves out short distances, where
        // integer rounding weighs more.
        for (var dx = 100; dx < 2000; dx += 37)
        {
            for (var dy = -2000; dy < 2000; dy += 41)
                Assert.InRange(MathUtils.ApproximateDistance(dx, dy) / Math.Sqrt(dx * dx + dy * dy), 0.95, 1.05);
        }
    }

    [Fact]
    public void Common_divisors_and_multiples_require_natural_numbers()
    {
        Assert.Equal(6, MathUtils.Gcm(12, 18));
        Assert.Equal(12, MathUtils.Lcm(4, 6));
        Assert.Equal(60, MathUtils.Lcm([4, 6, 10]));
        Assert.Equal("Argument is not natural number.", Assert.Throws<ArgumentException>(() => MathUtils.Gcm(0, 5)).Message);
        Assert.Equal("Arguments is empty.", Assert.Throws<ArgumentException>(() => MathUtils.GcmL([])).Message);
    }

    [Fact]
    public void Interleaving_puts_the_first_number_in_the_even_bits()
    {
        Assert.Equal(3u, MathUtils.Interleave((ushort)1, (ushort)1));
        Assert.Equal(1431655765u, MathUtils.InterleaveZeros(65535));
        Assert.Equal(0x5555555555555555UL, MathUtils.Interleave(uint.MaxValue, 0u));
        // Bits 0 and 31 of the second number move to the odd positions 1 and 63.
        Assert.Equal(0x8000000000000002UL, MathUtils.Interleave(0u, 0x80000001u));
    }

    [Fact]
    public void Integer_helpers_wrap_indexes_and_round_up_to_steps()
    {
        // Indexes wrap around in both directions: 7 becomes 2 and -1 becomes 4.
        Assert.Equal([2, 4, 0, 0], new[] { 7, -1, 5, -5 }.Select(index => MathUtils.ClampIndex(5, index)));
        Assert.Equal([0, 5, 5, 10], new[] { 0, 1, 5, 6 }.Select(n => MathUtils.CeilingInt(n, 5)));
        // The product 2,000,000,000 * 1000 does not fit in an int, so it has to be formed in a
        // wider type.
        Assert.Equal(2_000_000_000, MathUtils.Lerp(0, 2_000_000_000, 1000, 1000));
        Assert.True(MathUtils.IsCloser(5, 0, ulong.MaxValue) == false && MathUtils.IsCloser(5, 1, 8));
    }

    [Fact]
    public void Decimal_places_are_counted_without_trailing_zeros()
    {
        Assert.Equal([1, 0, 3, 0], new[] { 10.50m, 100m, -0.125m, 0m }.Select(MathUtils.GetDecimalPartLength));
        Assert.Equal([-2, 0, -1, 4], new[] { -0.00123m, 0.5m, 0m, 12.5m }.Select(MathUtils.GetDistanceFromDot));
    }

    [Fact]
    public void The_math_captcha_accepts_both_roots()
    {
        var captcha = new MathUtils.Captcha { val1 = 3, val2 = -3 };
        // Opposite roots cancel the middle term, leaving 0x. The pattern leaves the leading factor
        // and the constant open.
        Assert.Matches(@"^\d+x\^2 \+ 0x - \d+ = 0, x = \?$", captcha.GetChallenge());
        Assert.True(captcha.IsSolution(3) && captcha.IsSolution(-3) && !captcha.IsSolution(0));
    }

    /// <summary>A second implementation with the same rounding errors. It estimates the root and improves it with Newton's method.</summary>
    private static long ComputeExpectedSqrt(long x)
    {
        // The value indexes the table directly, so x must not be negative.
        if (x < 7)
            return new[] { 0, 1, 1, 2, 2, 2, 2 }[x];
        var estimate = x <= 15 ? 3L : x <= 66 ? 6 : x <= 252 ? 12 : 0;
        if (estimate == 0)
        {
            // The loop finds k with x < 4^(k+1), and the first estimate is 2^k * √2. For 1000, k
            // is 4 and the estimate 23, which one Newton step improves to (43 + 23) / 2 = 33.
            var k = 4;
            while (x >= 1L << (2 * k + 2))
                k++;
            var firstEstimate = (long)Math.Round(Math.Pow(2, k) * Math.Sqrt(2));
            estimate = (x / firstEstimate + firstEstimate) / 2;
            if (x >= 65536)
                estimate = (x / estimate + estimate) / 2;
        }
        // The division rounds up and the halving down, which decides the pinned roots: 19 with
        // estimate 6 gives (6 + 4) / 2 = 5, 17 gives (6 + 3) / 2 = 4.
        return (estimate + (x + estimate - 1) / estimate) / 2;
    }
}
