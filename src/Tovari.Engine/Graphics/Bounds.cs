using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tovari.Engine;

/// <summary>
/// An axis-aligned box, stored as centre and half-size. Sizes can be negative: callers pass such boxes to <see cref="Encapsulate(Bounds)"/>, which
/// still includes both corners.
/// </summary>
public struct Bounds(Vector3 center, Vector3 size) : IEquatable<Bounds>
{
    public Vector3 Center { readonly get; set; } = center;

    public Vector3 Extents { readonly get; set; } = size * 0.5f;

    public readonly Vector3 Size => Extents * 2;

    public readonly Vector3 Min => Center - Extents;

    public readonly Vector3 Max => Center + Extents;

    public void Encapsulate(Vector3 point)
    {
        var (min, max) = (Vector3.Min(Min, point), Vector3.Max(Max, point));
        Center = (min + max) / 2;
        Extents = (max - min) / 2;
    }

    public void Encapsulate(Bounds other)
    {
        var (min, max) = (other.Min, other.Max);
        Encapsulate(min);
        Encapsulate(max);
    }

    public readonly bool Equals(Bounds other) => Center == other.Center && Extents == other.Extents;

    public override readonly bool Equals(object? obj) => obj is Bounds other && Equals(other);

    public override readonly int GetHashCode() => HashCode.Combine(Center, Extents);

    public override readonly string ToString() => $"Center: {Center}, Extents: {Extents}";

    /// <summary>Returns a sphere around the transformed box: its centre in X, Y and Z, its radius in W.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal readonly Vector4 GetBoundingSphere(in Matrix4x4 matrix)
    {
        var (center, half) = (Center, Extents);
        // Half the size of the axis-aligned box around the transformed box. The length of this vector is the radius.
        var reach = Vector4.Abs(matrix.X * half.X) + Vector4.Abs(matrix.Y * half.Y) + Vector4.Abs(matrix.Z * half.Z);
        var sphere = matrix.X * center.X + matrix.Y * center.Y + matrix.Z * center.Z + matrix.W;
        return sphere with { W = reach.Length() };
    }
}
