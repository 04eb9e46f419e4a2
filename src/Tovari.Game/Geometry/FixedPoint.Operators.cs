/*
 * Arithmetic and comparison work directly on the raw value, which holds 256 times the number, and
 * wrap the result in a new value. In sums, differences and comparisons an integer operand is first
 * shifted by FP to that scale; as a factor or divisor it needs no scaling, and in XOR it is taken
 * as raw bits. Products drop the doubled scale after multiplying, while quotients raise the
 * dividend before Quotient divides.
 */
namespace Tovari;

public readonly partial struct FixedPoint
{
    /// <summary>
    /// The shift rounds toward minus infinity: raw -128, which is -0.5, gives -1.
    /// </summary>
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

    /// <summary>
    /// The raw product wraps in 32 bits before the shift, so 200 × 200 already overflows;
    /// SafeMultiply goes through long instead.
    /// </summary>
    public static FixedPoint operator *(FixedPoint a, FixedPoint b) => new((a.v * b.v) >> FP);
    public static FixedPoint operator *(FixedPoint a, int b) => new(a.v * b);
    public static FixedPoint operator *(int a, FixedPoint b) => new(a * b.v);

    /// <summary>
    /// The dividend loses its high bits in the shift from 32768 up. Quotients truncate toward zero,
    /// unlike products, and a zero divisor throws.
    /// </summary>
    public static FixedPoint operator /(FixedPoint a, FixedPoint b) => new(Quotient(a.v << FP, b.v));
    public static FixedPoint operator /(FixedPoint a, int b) => new(Quotient(a.v, b));
    /// <summary>
    /// One shift scales the integer, the other offsets the divisor's scale: 1 / TWO is 65536 / 512
    /// = 128, a half.
    /// </summary>
    public static FixedPoint operator /(int a, FixedPoint b) => new(Quotient(a << (2 * FP), b.v));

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

    // The processor refuses to divide the smallest integer by -1; everywhere else here it would wrap.
    private static int Quotient(int a, int b) => b == -1 ? -a : a / b;
}
