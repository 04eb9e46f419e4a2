/*
 * Keeps each coordinate in a vector of its own, so that one call of a distance function measures a
 * separate point per lane.
 */
using System.Numerics;

namespace Tovari.Content;

/// <summary>A SIMD vector of points: as many as the processor handles at once.</summary>
internal readonly record struct Points(Vector<float> X, Vector<float> Y, Vector<float> Z)
{
    /// <summary>
    /// Varies with the processor: 4 for 128-bit vectors, 8 for 256-bit ones.
    /// </summary>
    public static int Count => Vector<float>.Count;

    public Points(Vector3 at) : this(new Vector<float>(at.X), new Vector<float>(at.Y), new Vector<float>(at.Z))
    {
    }

    public static Points operator +(in Points a, in Points b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);

    public static Points operator -(in Points a, in Points b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);

    public static Points operator *(in Points at, Vector<float> times) => new(at.X * times, at.Y * times, at.Z * times);

    /// <summary>
    /// A zero divisor gives infinity or NaN in its lane, not an exception.
    /// </summary>
    public static Points operator /(in Points a, in Points b) => new(a.X / b.X, a.Y / b.Y, a.Z / b.Z);

    public Vector<float> Length() => Length(X, Y, Z);

    /// <summary>
    /// Given x and z, this is the distance from the y axis.
    /// </summary>
    public static Vector<float> Length(Vector<float> x, Vector<float> y) => Vector.SquareRoot(x * x + y * y);

    public static Vector<float> Length(Vector<float> x, Vector<float> y, Vector<float> z) => Vector.SquareRoot(x * x + y * y + z * z);
}
