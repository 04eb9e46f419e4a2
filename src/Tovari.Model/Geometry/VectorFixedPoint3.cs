/*
 * Does vector arithmetic component by component on three FixedPoint values. Operators and
 * Normalized return new vectors, while Normalize and writes to the public fields change the
 * variable in place. Magnitude feeds Normalized, which feeds Normalize; both Equals overloads and
 * != rest on ==. Json.NET stores the instance fields by name, so renaming x, y or z changes the
 * JSON.
 */
using Newtonsoft.Json;

namespace Tovari;

/// <summary>A position or direction in three dimensions: x and z span the ground, y is the height.</summary>
[JsonObject(MemberSerialization.Fields)]
public struct VectorFixedPoint3 : IEquatable<VectorFixedPoint3>
{
    public static readonly VectorFixedPoint3 ZERO = new(0, 0, 0);

    public FixedPoint x;
    public FixedPoint y;
    public FixedPoint z;

    public VectorFixedPoint3(int x, int y, int z)
        : this(FixedPoint.Create(x), FixedPoint.Create(y), FixedPoint.Create(z))
    {
    }

    public VectorFixedPoint3(FixedPoint x, FixedPoint y, FixedPoint z)
    {
        this.x = x;
        this.y = y;
        this.z = z;
    }

    /// <summary>Not the exact length: see <see cref="FixedPoint.Vector3Magnitude"/>.</summary>
    public readonly FixedPoint Magnitude => FixedPoint.Vector3Magnitude(x, y, z);

    /// <summary>
    /// Summed from the components rather than from Magnitude, which is inexact, so the two need not
    /// agree.
    /// </summary>
    public readonly FixedPoint SqrMagnitude => x * x + y * y + z * z;

    /// <summary>(1, 0, 0) if <see cref="Magnitude"/> is 0.</summary>
    public readonly VectorFixedPoint3 Normalized
    {
        get
        {
            var length = Magnitude;
            // The test keeps a zero length from becoming the divisor, so callers get a nonzero
            // direction even for (0, 0, 0).
            return length == FixedPoint.ZERO ? new(1, 0, 0) : this / length;
        }
    }

    /// <summary>
    /// Overwrites the variable it is called on; through a readonly field it changes only a
    /// temporary copy.
    /// </summary>
    public void Normalize() => this = Normalized;

    /// <summary>
    /// The height becomes the first component: (1, 2, 3) gives (2, 3).
    /// </summary>
    public readonly VectorFixedPoint2 ToVector2dRemoveX() => new(y, z);

    /// <summary>
    /// Projects onto the ground, with z as the second component: (1, 2, 3) gives (1, 3).
    /// </summary>
    public readonly VectorFixedPoint2 ToVector2dRemoveY() => new(x, z);

    public readonly VectorFixedPoint2 ToVector2dRemoveZ() => new(x, y);

    public static VectorFixedPoint3 operator +(VectorFixedPoint3 a, VectorFixedPoint3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);
    public static VectorFixedPoint3 operator -(VectorFixedPoint3 a, VectorFixedPoint3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);
    public static VectorFixedPoint3 operator *(VectorFixedPoint3 a, FixedPoint f) => new(a.x * f, a.y * f, a.z * f);
    public static VectorFixedPoint3 operator /(VectorFixedPoint3 a, FixedPoint f) => new(a.x / f, a.y / f, a.z / f);
    public static VectorFixedPoint3 operator *(VectorFixedPoint3 a, int n) => new(a.x * n, a.y * n, a.z * n);
    public static VectorFixedPoint3 operator /(VectorFixedPoint3 a, int n) => new(a.x / n, a.y / n, a.z / n);
    public static VectorFixedPoint3 operator <<(VectorFixedPoint3 a, int n) => new(a.x << n, a.y << n, a.z << n);
    public static VectorFixedPoint3 operator >>(VectorFixedPoint3 a, int n) => new(a.x >> n, a.y >> n, a.z >> n);
    public static bool operator ==(VectorFixedPoint3 a, VectorFixedPoint3 b) => a.x == b.x && a.y == b.y && a.z == b.z;
    public static bool operator !=(VectorFixedPoint3 a, VectorFixedPoint3 b) => !(a == b);

    public readonly bool Equals(VectorFixedPoint3 other) => this == other;

    public override readonly bool Equals(object? obj) => obj is VectorFixedPoint3 other && this == other;

    /// <summary>
    /// The sum ignores order, so (1, 2, 3) and (3, 2, 1) share a hash, though == tells them apart.
    /// </summary>
    public override readonly int GetHashCode() => x.GetRaw() + y.GetRaw() + z.GetRaw();

    public override readonly string ToString() => "(" + x + "," + y + "," + z + ")";
}
