/*
 * Checks the fixed-point numbers, whose raw int is the value times 256. Arithmetic and rounding
 * are compared with exact BigInteger or decimal results for many sample values, and pairs of them
 * where there are two operands. Sine, powers, roots and the like are pinned to fixed raw results,
 * so a change of a single unit is noticed. AssertRawValue and Wrap reduce an exact result to 32
 * bits, as overflow is expected to do.
 */
using System.Numerics;

namespace Tovari;

public class FixedPointTests
{
    /// <summary>The limits of the range, powers of two and their neighbours, some constants, and random values.</summary>
    private static readonly int[] samples = BuildSamples();

    [Fact]
    public void Arithmetic_equals_exact_results_truncated_to_32_bits()
    {
        foreach (var a in samples)
        {
            foreach (var b in samples)
            {
                var (x, y) = (FixedPoint.CreateFromRaw(a), FixedPoint.CreateFromRaw(b));
                BigInteger exactA = a, exactB = b;

                AssertRawValue(exactA + exactB, x + y);
                // A plain int operand counts as a whole number and is scaled by 256 first.
                AssertRawValue(exactA + exactB * 256, x + b);
                AssertRawValue(exactA * 256 + exactB, a + y);
                AssertRawValue(exactA - exactB, x - y);
                AssertRawValue(exactA - exactB * 256, x - b);
                AssertRawValue(exactA * 256 - exactB, a - y);
                // The product wraps before it is shifted. 200 · 200 has the raw product
                // 2621440000, which wraps to −1673527296 and gives −25536 instead of 40000.
                AssertRawValue(Wrap(exactA * exactB) >> 8, x * y);
                // The product with a plain int keeps its scale, so nothing is shifted.
                AssertRawValue(exactA * exactB, x * b);
                AssertRawValue(exactA * exactB, a * y);
                Assert.Equal(a < b, x < y);
                Assert.Equal(a >= Wrap(exactB * 256), x >= b);
                if (b == 0)
                    continue;
                // The dividend is scaled and wrapped first, then the quotient is cut toward zero.
                AssertRawValue(BigInteger.Divide(Wrap(exactA * 256), exactB), x / y);
                // The samples include int.MinValue and −1, for which C#'s own int division throws.
                // Here the quotient 2147483648 must wrap to int.MinValue.
                AssertRawValue(BigInteger.Divide(exactA, exactB), x / b);
                // The int is scaled twice: once to become a raw value and once to make up for the
                // scale of the divisor.
                AssertRawValue(BigInteger.Divide(Wrap(exactA * 65536), exactB), a / y);
            }
        }
    }

    [Fact]
    public void Safe_products_stop_at_the_limits()
    {
        foreach (var a in samples)
        {
            foreach (var b in samples)
            {
                var (x, y) = (FixedPoint.CreateFromRaw(a), FixedPoint.CreateFromRaw(b));
                var product = (BigInteger)a * b;
                Assert.Equal(Saturate(product >> 8), FixedPoint.SafeMultiply(x, y).GetRaw());
                // Division comes before the shift and cuts toward zero, while the shift rounds
                // down: 1000 / −7 is −142, and −142 >> 8 is −1.
                Assert.Equal(Saturate(BigInteger.Divide(product, -7) >> 8), FixedPoint.SafeMultiplyAndDivide(x, y, -7).GetRaw());
            }
        }

        // Results below the range become −int.MaxValue, one more than int.MinValue, while an exact
        // int.MinValue is kept.
        static int Saturate(BigInteger raw) =>
            raw > int.MaxValue ? int.MaxValue : raw < int.MinValue ? -int.MaxValue : (int)raw;
    }

    [Fact]
    public void Roundings_agree_with_exact_numbers()
    {
        // Leaves out the largest values, because rounding them up would exceed the int range.
        foreach (var raw in samples.Where(raw => raw < int.MaxValue - 256))
        {
            var x = FixedPoint.CreateFromRaw(raw);
            var exact = raw / 256m;
            Assert.Equal(Math.Floor(exact), x.ToInt());
            // Halves go up, also for negative numbers: −1.5 becomes −1.
            Assert.Equal(Math.Floor(exact + 0.5m), x.RoundToInt());
            Assert.Equal(Math.Ceiling(exact), x.ToIntCeil());
            Assert.Equal(Math.Floor(exact) * 256, x.Floor().GetRaw());
            Assert.Equal(Math.Ceiling(exact) * 256, x.Ceil().GetRaw());
            // The fractional part counts from the floor and so isn't negative: −0.25 has 0.75,
            // which is raw 192.
            Assert.Equal((exact - Math.Floor(exact)) * 256, x.GetFractionalPart().GetRaw());
        }
    }

    /// <summary>
    /// −1.3 · 256 is −332.8; adding 0.5 gives −332.3, which is cut to −332. −0.5 thus becomes −127,
    /// not −128.
    /// </summary>
    [Theory]
    [InlineData(1.3f, 333)]
    [InlineData(-1.3f, -332)]
    [InlineData(-0.5f, -127)]
    [InlineData(0.001f, 0)]
    [InlineData(-0.001f, 0)]
    [InlineData(2.998f, 767)]
    public void Floats_are_cut_toward_zero_after_adding_a_half(float value, int raw) =>
        Assert.Equal(raw, FixedPoint.CreateFromFloat(value).GetRaw());

    /// <summary>
    /// The conversions aren't inverse to each other: from an integer, the number is taken as the
    /// raw value, but to int, it is divided by 256 and rounded down. A long keeps its low 32 bits.
    /// </summary>
    [Fact]
    public void Integers_are_scaled_by_Create_but_not_by_conversions()
    {
        Assert.Equal(768, FixedPoint.Create(3).GetRaw());
        Assert.Equal(3, ((FixedPoint)3).GetRaw());
        Assert.Equal(-1, ((FixedPoint)0x1_FFFF_FFFFL).GetRaw());
        Assert.Equal(-2, (int)FixedPoint.CreateFromRaw(-384));
    }

    [Fact]
    public void Sine_and_cosine_repeat_every_1608_and_stay_close_to_the_real_ones()
    {
        for (var t = -5000; t <= 5000; t++)
        {
            // The remainder in C# has the sign of t, so the period is added to get an angle from 0
            // to 1607.
            var turn = ((t % 1608) + 1608) % 1608;
            var sin = FixedPoint.Sin((FixedPoint)t).GetRaw();
            // The period is a little less than 2π, so angles near its end are off by up to 0.5 / 256 radians.
            Assert.InRange(sin - 256 * Math.Sin(turn / 256.0), -1.1, 1.1);
            Assert.Equal(-sin, FixedPoint.Sin((FixedPoint)(-t)).GetRaw());
            // 402 is a quarter of the period.
            Assert.Equal(FixedPoint.Sin((FixedPoint)(t + 402)), FixedPoint.Cos((FixedPoint)t));
        }
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(100, 97)]
    [InlineData(201, 181)]
    [InlineData(300, 236)]
    [InlineData(402, 256)]
    [InlineData(804, 0)]
    [InlineData(1206, -256)]
    [InlineData(1608, 0)]
    [InlineData(1609, 1)]
    [InlineData(3217, 1)]
    [InlineData(-402, -256)]
    public void Sine_has_its_fixed_values(int angle, int sine) => Assert.Equal(sine, FixedPoint.Sin((FixedPoint)angle).GetRaw());

    /// <summary>
    /// The arguments are x and then y, the reverse of Math.Atan2. Angles below the x axis are
    /// negative, the negative x axis gives 804 (π), and a zero vector gives 0 instead of an error.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 0)]
    [InlineData(0, 1, 402)]
    [InlineData(-1, 0, 804)]
    [InlineData(0, -1, -402)]
    [InlineData(-1, -1, -603)]
    [InlineData(2, 1, 119)]
    [InlineData(0, 0, 0)]
    public void The_angle_of_a_vector_covers_all_quadrants(int x, int y, int angle) =>
        Assert.Equal(angle, FixedPoint.ATan2(FixedPoint.Create(x), FixedPoint.Create(y)).GetRaw());

    /// <summary>
    /// The whole part of the exponent only multiplies by powers of ten: 1.5 (raw 384) gives 8090,
    /// ten times the 809 of 0.5, though the exact value is about 8095. At raw 1772 the result stops
    /// at int.MaxValue.
    /// </summary>
    [Theory]
    [InlineData(0, 256)]
    [InlineData(1, 259)]
    [InlineData(128, 809)]
    [InlineData(255, 2533)]
    [InlineData(256, 2560)]
    [InlineData(384, 8090)]
    [InlineData(1771, 2119000000)]
    [InlineData(1772, int.MaxValue)]
    [InlineData(-128, 81)]
    [InlineData(-256, 25)]
    [InlineData(-1772, 0)]
    [InlineData(int.MinValue, 0)]
    public void Powers_of_ten_have_their_fixed_values(int exponent, int raw) =>
        Assert.Equal(raw, FixedPoint.Exp10((FixedPoint)exponent).GetRaw());

    [Fact]
    public void Powers_roots_and_smooth_steps_have_their_fixed_values()
    {
        Assert.Equal(576, FixedPoint.Pow((FixedPoint)384, 2).GetRaw());
        Assert.Equal(864, FixedPoint.Pow((FixedPoint)384, 3).GetRaw());
        Assert.Equal(64, FixedPoint.Pow(FixedPoint.HALF, 2).GetRaw());
        Assert.Equal(256, FixedPoint.Pow(FixedPoint.HUNDRED, 0).GetRaw());
        // A raw 0 gives the full 256, while 1 gives half of it. From there the results rise to 256
        // again, and 512 gives no more.
        Assert.Equal([256, 128, 172, 208, 256, 256], new[] { 0, 1, 64, 128, 256, 512 }.Select(FixedPoint.HalfReducedSmoothStepDifference));
        // The square root of a negative number is 0 here, not an error.
        Assert.Equal([362, 512, 128, 0], new[] { 512, 1024, 64, -256 }.Select(raw => ((FixedPoint)raw).Sqrt().GetRaw()));
        Assert.Equal([0, 40, 128, 256], new[] { 0, 64, 128, 256 }.Select(raw => ((FixedPoint)raw).SmoothStep().GetRaw()));
        // Integer parts are rounded down, so the smallest step below zero already belongs to −1.
        Assert.True(FixedPoint.AreIntegerPartsDifferent((FixedPoint)(-1), FixedPoint.ZERO));
        Assert.False(FixedPoint.AreIntegerPartsDifferent((FixedPoint)255, FixedPoint.ZERO));
        Assert.Equal("384(1.5)", ((FixedPoint)384).ToString());
        Assert.Equal("-64(-0.25)", ((FixedPoint)(-64)).ToString());
    }

    private static void AssertRawValue(BigInteger exact, FixedPoint result)
    {
        // Calls Assert.Equal only for wrong results, because more than a million results are checked.
        if (Wrap(exact) != result.GetRaw())
            Assert.Equal(Wrap(exact), result.GetRaw());
    }

    /// <summary>
    /// BigInteger treats negative numbers as two's complement in bit operations, so the mask keeps
    /// the low 32 bits: −1 becomes 4294967295 and then −1 again.
    /// </summary>
    private static int Wrap(BigInteger exact) => (int)(uint)(exact & uint.MaxValue);

    private static int[] BuildSamples()
    {
        // The last five are the raw values of 200 and 100, and of the angles π / 2, π and 2π.
        var values = new List<int> { 0, int.MinValue, int.MinValue + 1, int.MaxValue, 51200, 25600, 402, 804, 1608 };
        // Stops at bit 30, because 1 << 31 is int.MinValue, which is already in the list.
        for (var bit = 0; bit < 31; bit++)
            values.AddRange([1 << bit, (1 << bit) - 1, (1 << bit) + 1, -(1 << bit), -(1 << bit) - 1]);
        var random = new Random(1);
        // The random shift by 0 to 27 bits mixes small and large magnitudes; without it, nearly
        // all values would be huge.
        for (var i = 0; i < 200; i++)
            values.Add(random.Next(int.MinValue, int.MaxValue) >> random.Next(28));
        return [.. values.Distinct()];
    }
}
