namespace Tovari;

/// <summary>Arithmetic with the same result on every device. Integer overflows wrap around, except in methods named "Safe…".</summary>
public static partial class MathUtils
{
    /// <summary>Adds two numbers. Returns the largest or smallest value instead of overflowing.</summary>
    public static int SafeAdd(int a, int b) => (int)Math.Clamp((long)a + b, int.MinValue, int.MaxValue);

    /// <inheritdoc cref="SafeAdd(int, int)"/>
    public static long SafeAdd(long a, long b)
    {
        var sum = a + b;
        var wrapped = ((a ^ sum) & (b ^ sum)) < 0;
        if (!wrapped)
            return sum;
        return a > 0 ? long.MaxValue : long.MinValue;
    }

    /// <inheritdoc cref="SafeAdd(int, int)"/>
    public static ushort SafeAdd(ushort a, ushort b) => (ushort)Math.Min(a + b, ushort.MaxValue);

    public static int SafeMultiply(int a, int b) => (int)Math.Clamp((long)a * b, int.MinValue, int.MaxValue);

    public static int SafeMultiplyAndDivide(int a, int b, int div) =>
        (int)Math.Clamp((long)a * b / div, int.MinValue, int.MaxValue);

    /// <summary>Interpolates from min to max while <paramref name="val"/> goes from 0 to <paramref name="baseRange"/>.</summary>
    public static int Lerp(int min, int max, int baseRange, int val) => min + (int)((long)val * (max - min) / baseRange);

    /// <summary>Returns <paramref name="n"/>, which must not be negative, rounded up to a multiple of <paramref name="baseValue"/>.</summary>
    public static int CeilingInt(int n, int baseValue)
    {
        var m = n + baseValue - 1;
        return m - m % baseValue;
    }

    /// <summary>Wraps an index around, into the range from 0 to length − 1.</summary>
    public static int ClampIndex(int length, int index)
    {
        var rest = index % length;
        return rest < 0 ? rest + length : rest;
    }
}
