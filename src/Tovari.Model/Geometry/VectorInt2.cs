using System.Buffers.Binary;
using System.Globalization;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>A cell, an offset between cells, or the size of a grid.</summary>
[JsonObject(MemberSerialization.Fields)]
public struct VectorInt2(int x, int y) : IEquatable<VectorInt2>
{
    public int x = x;
    public int y = y;

    public readonly int Magnitude => MathUtils.Sqrt(x * x + y * y);

    /// <summary>Returns every cell of a grid of this size, row by row.</summary>
    public readonly IEnumerable<VectorInt2> All()
    {
        for (var i = 0; i < y; i++)
        {
            for (var a = 0; a < x; a++)
                yield return new VectorInt2(a, i);
        }
    }

    public readonly bool IsWithin(VectorInt2 size) => x >= 0 && x < size.x && y >= 0 && y < size.y;

    /// <summary>Returns the row-major index of this cell in a grid of <paramref name="size"/>.</summary>
    public readonly int ToInt(VectorInt2 size) => x + y * size.x;

    public static VectorInt2 FromInt(int intPos, VectorInt2 size) => new(intPos % size.x, intPos / size.x);

    /// <summary>Returns one vector for each row of a matrix with two columns.</summary>
    public static VectorInt2[] FromIntArray(int[,] v)
    {
        var vectors = new VectorInt2[v.GetLength(0)];
        for (var i = 0; i < vectors.Length; i++)
            vectors[i] = new VectorInt2(v[i, 0], v[i, 1]);
        return vectors;
    }

    public readonly bool IsWithinDistanceFast(int dist, int sqrDist) =>
        MathUtils.Abs(x) <= dist && MathUtils.Abs(y) <= dist && x * x + y * y <= sqrDist;

    public static VectorInt2 operator +(VectorInt2 a, VectorInt2 b) => new(a.x + b.x, a.y + b.y);
    public static VectorInt2 operator -(VectorInt2 a, VectorInt2 b) => new(a.x - b.x, a.y - b.y);
    public static VectorInt2 operator *(VectorInt2 a, int n) => new(a.x * n, a.y * n);
    public static VectorInt2 operator /(VectorInt2 a, int n) => new(a.x / n, a.y / n);
    public static VectorInt2 operator >>(VectorInt2 a, int n) => new(a.x >> n, a.y >> n);
    public static bool operator ==(VectorInt2 a, VectorInt2 b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(VectorInt2 a, VectorInt2 b) => !(a == b);

    public readonly bool Equals(VectorInt2 other) => this == other;

    public override readonly bool Equals(object? obj) => obj is VectorInt2 other && this == other;

    public override readonly int GetHashCode() => BinaryPrimitives.ReverseEndianness(y + 255) ^ (x + 255);

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x},{y})");
}
