namespace Tovari;

public static partial class MathUtils
{
    public static int Sign(int x) => x > 0 ? 1 : x >> 31;

    /// <summary>Unlike <see cref="Math.Clamp(int, int, int)"/>, doesn't throw if the lower bound exceeds the upper one.</summary>
    public static int Clamp(int x, int a, int b)
    {
        if (x < a)
            return a;
        return x > b ? b : x;
    }

    /// <inheritdoc cref="Clamp(int, int, int)"/>
    public static FixedPoint Clamp(FixedPoint x, FixedPoint a, FixedPoint b)
    {
        if (x < a)
            return a;
        return x > b ? b : x;
    }

    public static bool IsInRange(FixedPoint x, FixedPoint a, FixedPoint b) => a <= x && x <= b;

    public static int Max(int a, int b) => a < b ? b : a;
    public static uint Max(uint a, uint b) => a < b ? b : a;
    public static short Max(short a, short b) => a < b ? b : a;
    public static ushort Max(ushort a, ushort b) => a < b ? b : a;
    public static FixedPoint Max(FixedPoint a, FixedPoint b) => a < b ? b : a;

    public static int Min(int a, int b) => a > b ? b : a;
    public static uint Min(uint a, uint b) => a > b ? b : a;
    public static short Min(short a, short b) => a > b ? b : a;
    public static ushort Min(ushort a, ushort b) => a > b ? b : a;
    public static float Min(float a, float b) => a > b ? b : a;
    public static FixedPoint Min(FixedPoint a, FixedPoint b) => a > b ? b : a;

    /// <summary>Returns <see cref="int.MinValue"/> unchanged, where <see cref="Math.Abs(int)"/> throws.</summary>
    public static int Abs(int x) => x < 0 ? -x : x;

    public static FixedPoint Abs(FixedPoint x) => x.Abs();

    /// <summary>Whether <paramref name="n"/> is strictly nearer to <paramref name="p"/> than <paramref name="o"/> is.</summary>
    public static bool IsCloser(ulong p, ulong o, ulong n) => Distance(n, p) < Distance(o, p);

    private static ulong Distance(ulong a, ulong b) => a < b ? b - a : a - b;
}
