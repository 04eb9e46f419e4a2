using System.Numerics;

namespace Tovari.Content;

/// <summary>A signed distance function: returns how far points are from a shape, negative inside it.</summary>
internal delegate Vector<float> Distance(in Points at);

/// <summary>A shape that is defined by its signed distance function.</summary>
/// <param name="maxRadius">Upper limit for the distance of the shape's points from its axis.</param>
/// <param name="length">The length of the axis, which begins at 0,0,0 and extends along y.</param>
internal sealed class Shape(float maxRadius, float length, Distance distance)
{
    /// <summary>Offset along each axis at which the distance is measured to calculate a normal, in cells.</summary>
    private const float Step = 0.004f;

    private static readonly Vector3[] NormalSamplingDirections = [new(1, -1, -1), new(-1, -1, 1), new(-1, 1, -1), new(1, 1, 1)];

    private static readonly Points NormalSamplingOffsets = new(CreateOffsets(static c => c.X), CreateOffsets(static c => c.Y), CreateOffsets(static c => c.Z));

    public float MaxRadius => maxRadius;

    public float Length => length;

    /// <summary>Transforms the shape's coordinates to those of the figure.</summary>
    public required Matrix4x4 ShapeToFigureMatrix { get; init; }

    public required PaintTones Paint { get; init; }

    public List<Mark> Marks { get; init; } = [];

    public static Distance GetBallDistanceFunction(Vector3 radius)
    {
        var (size, square) = (new Points(radius), new Points(radius * radius));
        return (in Points at) =>
        {
            var (near, far) = ((at / size).Length(), (at / square).Length());
            // Only an approximation if the radii differ. At the centre, the formula would divide by zero.
            return Vector.ConditionalSelect(Vector.LessThan(far, new Vector<float>(1e-6f)), -size.X, near * (near - Vector<float>.One) / far);
        };
    }

    /// <summary>Returns the distance function of a tube with round ends.</summary>
    public static Distance GetTubeDistanceFunction(float lowerRadius, float upperRadius, float length)
    {
        var slope = Math.Clamp((lowerRadius - upperRadius) / length, -0.99f, 0.99f);
        var side = MathF.Sqrt(1 - slope * slope);
        return (in Points at) =>
        {
            var (radius, up) = (Points.Length(at.X, at.Z), at.Y);
            var along = side * up - slope * radius;
            var outside = Vector.ConditionalSelect(Vector.GreaterThan(along, new Vector<float>(side * length)),
                Points.Length(radius, up - new Vector<float>(length)) - new Vector<float>(upperRadius), side * radius + slope * up - new Vector<float>(lowerRadius));
            return Vector.ConditionalSelect(Vector.LessThan(along, Vector<float>.Zero), Points.Length(radius, up) - new Vector<float>(lowerRadius), outside);
        };
    }

    /// <summary>Returns the distance function of a cylinder or truncated cone with flat ends.</summary>
    public static Distance GetDrumDistanceFunction(float lowerRadius, float upperRadius, float length)
    {
        var wall = Vector2.Normalize(new Vector2(length, lowerRadius - upperRadius));
        return (in Points at) =>
        {
            var beside = (Points.Length(at.X, at.Z) - new Vector<float>(lowerRadius)) * wall.X + at.Y * wall.Y;
            return Vector.Max(beside, Vector.Max(-at.Y, at.Y - new Vector<float>(length)));
        };
    }

    public static Distance GetBoxDistanceFunction(Vector3 halfSize, float cornerRadius)
    {
        var inner = new Points(halfSize - new Vector3(cornerRadius));
        return (in Points at) =>
        {
            var outside = new Points(Vector.Abs(at.X), Vector.Abs(at.Y), Vector.Abs(at.Z)) - inner;
            var zero = Vector<float>.Zero;
            return Points.Length(Vector.Max(outside.X, zero), Vector.Max(outside.Y, zero), Vector.Max(outside.Z, zero))
                + Vector.Min(Vector.Max(outside.X, Vector.Max(outside.Y, outside.Z)), zero) - new Vector<float>(cornerRadius);
        };
    }

    /// <summary>Returns the distance function of an upright ring, or of an arc whose middle is at the top.</summary>
    public static Distance GetRingDistanceFunction(float radius, float halfThickness, float spanInDegrees)
    {
        var (sin, cos) = MathF.SinCos(spanInDegrees / 360 * MathF.PI);
        return (in Points at) =>
        {
            var x = Vector.Abs(at.X);
            var maxRadius = Vector.ConditionalSelect(Vector.GreaterThan(cos * x, sin * at.Y), x * sin + at.Y * cos, Points.Length(x, at.Y));
            var square = at.X * at.X + at.Y * at.Y + at.Z * at.Z + new Vector<float>(radius * radius) - 2 * radius * maxRadius;
            return Vector.SquareRoot(Vector.Max(square, Vector<float>.Zero)) - new Vector<float>(halfThickness);
        };
    }

    /// <summary>Returns the distance function of a flat board with the given outline.</summary>
    public static Distance GetPlateDistanceFunction(Vector2[] corners, float halfThickness)
        => (in Points at) => Vector.Max(GetDistance(corners, at.X, at.Y), Vector.Abs(at.Z) - new Vector<float>(halfThickness));

    public Vector<float> GetDistance(in Points at) => distance(at);

    /// <summary>Returns the direction in which the distance grows, measured at the corners of a small tetrahedron.</summary>
    public Vector3 GetNormal(Vector3 at)
    {
        var (normal, distances) = (Vector3.Zero, distance(new Points(at) + NormalSamplingOffsets));
        for (var i = 0; i < NormalSamplingDirections.Length; i++)
            normal += NormalSamplingDirections[i] * distances[i];
        return Vector3.Normalize(normal);
    }

    private static Vector<float> CreateOffsets(Func<Vector3, float> part)
        => new([.. Enumerable.Range(0, Points.Count).Select(i => part(NormalSamplingDirections[i % NormalSamplingDirections.Length]) * Step)]);

    private static Vector<float> GetDistance(Vector2[] corners, Vector<float> x, Vector<float> y)
    {
        var (nearest, isInside) = (new Vector<float>(float.MaxValue), Vector<int>.Zero);
        for (int i = 0, j = corners.Length - 1; i < corners.Length; j = i++)
        {
            var (from, edge) = (corners[i], corners[j] - corners[i]);
            var (right, up) = (x - new Vector<float>(from.X), y - new Vector<float>(from.Y));
            var along = Vector.Min(Vector.Max((right * edge.X + up * edge.Y) / new Vector<float>(edge.LengthSquared()), Vector<float>.Zero), Vector<float>.One);
            var (besideX, besideY) = (right - along * edge.X, up - along * edge.Y);
            nearest = Vector.Min(nearest, besideX * besideX + besideY * besideY);
            var crosses = Vector.GreaterThan(new Vector<float>(from.Y), y) ^ Vector.GreaterThan(new Vector<float>(corners[j].Y), y);
            if (edge.Y != 0)
                isInside ^= crosses & Vector.LessThan(right, edge.X * up / new Vector<float>(edge.Y));
        }
        var distance = Vector.SquareRoot(nearest);
        return Vector.ConditionalSelect(isInside, -distance, distance);
    }
}

/// <summary>A spot painted on a shape, defined by directions from the origin of the shape.</summary>
/// <param name="Toward">The direction of the centre of the spot.</param>
/// <param name="Size">Half the width and height of the spot on a shape with radius 1.</param>
internal readonly record struct Mark(Vector3 Toward, Vector2 Size, PaintTones Paint)
{
    public bool Contains(Vector3 at)
    {
        at = Vector3.Normalize(at);
        if (Vector3.Dot(at, Toward) <= 0)
            return false;
        var aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, Toward));
        var (x, y) = (Vector3.Dot(at, aside) / Size.X, Vector3.Dot(at, Vector3.Cross(Toward, aside)) / Size.Y);
        return x * x + y * y < 1;
    }
}
