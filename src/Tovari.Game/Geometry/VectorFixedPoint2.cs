/*
 * Pairs two fixed-point numbers and applies arithmetic, rounding and comparison to each component
 * separately. Operators and conversions return new values, while Swap changes the instance.
 * EncodeToInt and FromEncodedInt pack both raw values into one word and unpack them again.
 */
using System.Buffers.Binary;
using System.Globalization;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>A position or direction on the ground, in cells.</summary>
[JsonObject(MemberSerialization.Fields)]
public partial struct VectorFixedPoint2 : IEquatable<VectorFixedPoint2>
{
    public static readonly VectorFixedPoint2 ZERO = new(0, 0);
    public static readonly VectorFixedPoint2 HALF = new(FixedPoint.HALF, FixedPoint.HALF);
    public static readonly VectorFixedPoint2 ONE = new(1, 1);

    /// <summary>
    /// Json.NET writes the fields by name, so renaming x or y changes the JSON.
    /// </summary>
    public FixedPoint x;
    public FixedPoint y;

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

    /// <summary>
    /// Works in place: called on a readonly field such as ONE, it swaps only a temporary copy.
    /// </summary>
    public void Swap() => (x, y) = (y, x);

    public readonly VectorFixedPoint3 ToVector3dAppendX(FixedPoint f) => new(f, x, y);

    /// <summary>
    /// The ground's y becomes the third component: (3,4) with f = 2 gives (3,2,4).
    /// </summary>
    public readonly VectorFixedPoint3 ToVector3dAppendY(FixedPoint f) => new(x, f, y);

    public readonly VectorFixedPoint3 ToVector3dAppendZ(FixedPoint f) => new(x, y, f);

    /// <summary>The word of the battle input log: x in the low half. Both must lie in 0 … 255.99, or they overlap.</summary>
    public readonly uint EncodeToInt() => (uint)(x.GetRaw() | (y.GetRaw() << 16));

    /// <summary>
    /// Each half is a raw value, not a count of cells. With 256 raw units to a cell, (1.5,2) has
    /// the raw values 384 and 512 and is packed as 0x02000180; the mask gives back 0x0180 and the
    /// shift 0x0200.
    /// </summary>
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

    /// <summary>
    /// Reversing the bytes of y keeps equal coordinates from cancelling out: a plain XOR would give
    /// 0 for each vector with x == y. It also tells (1,2) from (2,1).
    /// </summary>
    public override readonly int GetHashCode() => x.GetRaw() ^ BinaryPrimitives.ReverseEndianness(y.GetRaw());

    public override readonly string ToString() => "(" + x + "," + y + ")";

    /// <summary>
    /// The invariant culture keeps the decimal point; a decimal comma would look like the
    /// separator.
    /// </summary>
    public readonly string ToShortString() => string.Create(CultureInfo.InvariantCulture, $"({x.ToFloat():G7},{y.ToFloat():G7})");
}
