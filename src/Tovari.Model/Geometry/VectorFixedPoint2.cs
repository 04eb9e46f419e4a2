using System.Buffers.Binary;
using System.Globalization;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>A position or direction on the ground, in cells.</summary>
[JsonObject(MemberSerialization.Fields)]
public struct VectorFixedPoint2 : IEquatable<VectorFixedPoint2>
{
    public static readonly VectorFixedPoint2 ZERO = new(0, 0);
    public static readonly VectorFixedPoint2 HALF = new(FixedPoint.HALF, FixedPoint.HALF);
    public static readonly VectorFixedPoint2 ONE = new(1, 1);

    public FixedPoint x;
    public FixedPoint y;

    public readonly FixedPoint Magnitude => FixedPoint.Vector2Magnitude(x, y);

    public readonly FixedPoint ApproximateMagnitude => MathUtils.ApproximateDistance(x, y);

    public readonly FixedPoint SqrMagnitude => x * x + y * y;

    public VectorFixedPoint2(int x, int y)
        : this(FixedPoint.Create(x), FixedPoint.Create(y))
    {
    }

    public VectorFixedPoint2(FixedPoint x, FixedPoint y)
    {
        this.x = x;
        this.y = y;
    }

    public readonly bool IsZero => x == FixedPoint.ZERO && y == FixedPoint.ZERO;

    public readonly VectorFixedPoint2 Floor() => new(x.Floor(), y.Floor());

    public readonly VectorFixedPoint2 Ceil() => new(x.Ceil(), y.Ceil());

    public void Swap() => (x, y) = (y, x);

    public readonly VectorFixedPoint3 ToVector3dAppendX(FixedPoint f) => new(f, x, y);

    public readonly VectorFixedPoint3 ToVector3dAppendY(FixedPoint f) => new(x, f, y);

    public readonly VectorFixedPoint3 ToVector3dAppendZ(FixedPoint f) => new(x, y, f);

    /// <summary>Packs the vector for the inputs of a battle, with x in the lower 16 bits. Valid if both components are in 0 … 255.99.</summary>
    public readonly uint EncodeToInt() => (uint)(x.GetRaw() | (y.GetRaw() << 16));

    public static VectorFixedPoint2 FromEncodedInt(uint v) => new((FixedPoint)(int)(v & 0xFFFF), (FixedPoint)(int)(v >> 16));

    public static VectorFixedPoint2 operator +(VectorFixedPoint2 a, VectorFixedPoint2 b) => new(a.x + b.x, a.y + b.y);
    public static VectorFixedPoint2 operator -(VectorFixedPoint2 a, VectorFixedPoint2 b) => new(a.x - b.x, a.y - b.y);
    public static VectorFixedPoint2 operator *(VectorFixedPoint2 a, FixedPoint f) => new(a.x * f, a.y * f);
    public static VectorFixedPoint2 operator /(VectorFixedPoint2 a, FixedPoint f) => new(a.x / f, a.y / f);
    public static VectorFixedPoint2 operator *(VectorFixedPoint2 a, int n) => new(a.x * n, a.y * n);
    public static VectorFixedPoint2 operator /(VectorFixedPoint2 a, int n) => new(a.x / n, a.y / n);
    public static VectorFixedPoint2 operator <<(VectorFixedPoint2 a, int n) => new(a.x << n, a.y << n);
    public static VectorFixedPoint2 operator >>(VectorFixedPoint2 a, int n) => new(a.x >> n, a.y >> n);
    public static bool operator ==(VectorFixedPoint2 a, VectorFixedPoint2 b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(VectorFixedPoint2 a, VectorFixedPoint2 b) => !(a == b);

    public readonly bool Equals(VectorFixedPoint2 other) => this == other;

    public override readonly bool Equals(object? obj) => obj is VectorFixedPoint2 other && this == other;

    public override readonly int GetHashCode() => x.GetRaw() ^ BinaryPrimitives.ReverseEndianness(y.GetRaw());

    public override readonly string ToString() => "(" + x + "," + y + ")";

    public readonly string ToShortString() => string.Create(CultureInfo.InvariantCulture, $"({x.ToFloat():G7},{y.ToFloat():G7})");

    /// <summary>(1, 0) for the zero vector.</summary>
    public readonly VectorFixedPoint2 Normalized
    {
        get
        {
            var copy = this;
            copy.Normalize();
            return copy;
        }
    }

    public void Normalize()
    {
        var rawX = x.GetRaw();
        var rawY = y.GetRaw();
        if (rawX == 0 && rawY == 0)
        {
            x = FixedPoint.ONE;
            return;
        }

        var ax = MathUtils.Abs(rawX);
        var ay = MathUtils.Abs(rawY);
        var xIsLarger = ax >= ay;
        var slope = xIsLarger ? (ay << FixedPoint.FP) / ax : (ax << FixedPoint.FP) / ay;
        int larger = UnitVectors.MAG_PAIR_LUT[2 * slope];
        int smaller = UnitVectors.MAG_PAIR_LUT[2 * slope + 1];
        x = ApplySign(rawX, xIsLarger ? larger : smaller);
        y = ApplySign(rawY, xIsLarger ? smaller : larger);
    }

    /// <summary>Returns the length that the vector had; 0 for the zero vector.</summary>
    public FixedPoint NormalizeAndGetMagnitude()
    {
        if (IsZero)
        {
            Normalize();
            return FixedPoint.ZERO;
        }

        var original = this;
        Normalize();
        var estimate = MathUtils.Abs(original.x.GetRaw()) >= MathUtils.Abs(original.y.GetRaw()) ? original.x / x : original.y / y;
        // One step of Heron's method; the added fraction rounds up.
        return (original.SqrMagnitude / estimate + estimate + FixedPoint.SMALLEST_FRACTION) >> 1;
    }

    /// <summary>Returns the absolute components, the larger one first, for <see cref="IsOrderedVectorCloser"/> and similar comparisons.</summary>
    public readonly VectorFixedPoint2 GetOrderVector()
    {
        var ax = x.Abs();
        var ay = y.Abs();
        return ax >= ay ? new(ax, ay) : new(ay, ax);
    }

    /// <summary>
    /// Returns true only if <paramref name="q"/> isn't longer than <paramref name="p"/>. Both must be results of
    /// <see cref="GetOrderVector"/>.
    /// </summary>
    public static bool IsOrderedVectorCloser(VectorFixedPoint2 q, VectorFixedPoint2 p) => p.x >= q.x + q.y;

    /// <summary>
    /// Compares two results of <see cref="GetOrderVector"/>. Returns −1 if q is certainly not shorter than p, 1 if p is certainly not shorter than q,
    /// and 0 if this quick check can't decide.
    /// </summary>
    public static int LooseOrderVectorDistanceComparison(VectorFixedPoint2 q, VectorFixedPoint2 p)
    {
        if (q.x >= p.x + p.y)
            return -1;
        return p.x >= q.x + q.y ? 1 : 0;
    }

    /// <summary>Compares two distances to <paramref name="pos"/>, with rounding. Positive if a is nearer, negative if b is.</summary>
    public static int GetClosestToPoint(VectorFixedPoint2 pos, VectorFixedPoint2 a, VectorFixedPoint2 b) =>
        ((b.x - a.x) * (b.x + a.x - pos.x * 2) + (b.y - a.y) * (b.y + a.y - pos.y * 2)).GetRaw();

    /// <summary>Returns 1 if <paramref name="a"/> is nearer to <paramref name="pos"/>, −1 if b is, and 0 for a tie.</summary>
    public static int GetClosestToPoint2(VectorFixedPoint2 pos, VectorFixedPoint2 a, VectorFixedPoint2 b)
    {
        var toA = (pos - a).SqrMagnitude;
        var toB = (pos - b).SqrMagnitude;
        if (toA < toB)
            return 1;
        return toA > toB ? -1 : 0;
    }

    /// <summary>All values are raw. <paramref name="sqrDist"/> is <see cref="int.MaxValue"/> if one component alone exceeds the distance.</summary>
    public readonly bool IsWithinDistanceFast(int rawDist, int rawSqrDist, out int sqrDist)
    {
        var rawX = x.GetRaw();
        var rawY = y.GetRaw();
        if (MathUtils.Abs(rawX) > rawDist || MathUtils.Abs(rawY) > rawDist)
        {
            sqrDist = int.MaxValue;
            return false;
        }
        sqrDist = rawX * rawX + rawY * rawY;
        return sqrDist <= rawSqrDist;
    }

    public readonly VectorFixedPoint2 Rotate(FixedPoint angle)
    {
        var c = FixedPoint.Cos(angle);
        var s = FixedPoint.Sin(angle);
        return new(x * c - y * s, x * s + y * c);
    }

    /// <summary>Returns the vector, rotated back by the angle from the x axis to <paramref name="unitVector"/>.</summary>
    public readonly VectorFixedPoint2 UndoRotation(VectorFixedPoint2 unitVector) =>
        new(x * unitVector.x + y * unitVector.y, y * unitVector.x - x * unitVector.y);

    public readonly FixedPoint Dot(VectorFixedPoint2 other) => x * other.x + y * other.y;

    /// <summary>Returns the direction at the raw angle <paramref name="rnd"/>, measured from the y axis: x is the sine.</summary>
    public static VectorFixedPoint2 GetUnitVector(int rnd) => new(FixedPoint.Sin((FixedPoint)rnd), FixedPoint.Cos((FixedPoint)rnd));

    private static FixedPoint ApplySign(int sign, int raw) => (FixedPoint)(sign < 0 ? -raw : raw);
}
