/*
 * Calculates greatest common divisors with Euclid's algorithm and derives least common multiples
 * from them. The array versions combine their elements from left to right.
 */
namespace Tovari;

public static partial class MathUtils
{
    /// <summary>Returns the greatest common divisor. Throws unless both numbers are positive.</summary>
    public static int Gcm(int s, int l) => (int)GcmL(s, l);

    /// <inheritdoc cref="Gcm(int, int)"/>
    public static long GcmL(long s, long l)
    {
        if (s > l)
            (s, l) = (l, s);
        // After the swap, s is the smaller number, so this check covers both.
        if (s <= 0)
            throw new ArgumentException("Argument is not natural number.");
        // For 12 and 18, (s, l) goes from (12, 18) to (6, 12) to (0, 6): the result is 6.
        while (s != 0)
            (s, l) = (l % s, s);
        return l;
    }

    public static int Gcm(int[] args) => Fold(args, Gcm);

    public static long GcmL(long[] args) => Fold(args, GcmL);

    public static int Lcm(int a, int b) => a * b / Gcm(a, b);

    public static long LcmL(long a, long b) => a * b / GcmL(a, b);

    public static int Lcm(int[] args) => Fold(args, Lcm);

    public static long LcmL(long[] args) => Fold(args, LcmL);

    private static T Fold<T>(T[] args, Func<T, T, T> combine)
    {
        if (args.Length == 0)
            throw new ArgumentException("Arguments is empty.");
        // A single element is returned as it is, without a call to combine.
        return args.Aggregate(combine);
    }
}
