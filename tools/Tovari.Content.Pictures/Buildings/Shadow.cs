using System.Numerics;

namespace Tovari.Content;

/// <summary>Computes shadows, which fall to the lower right.</summary>
internal static class Shadow
{
    private const float LengthPerHeight = 0.45f;
    private const float MaxLength = 1.1f;

    public static Vector2[] Create(Solid solid)
    {
        var ground = solid.Ground?.Max.Z ?? 0;
        return GetConvexHull([.. solid.ShadowCorners.Select(corner => FieldProjection.Project(ProjectToGround(corner, ground)))]);
    }

    private static Vector3 ProjectToGround(Vector3 corner, float ground)
    {
        var unlimitedLength = (corner.Z - ground) * LengthPerHeight;
        // Tanh keeps the length along y below the maximum, without a sudden limit.
        return new Vector3(corner.X + unlimitedLength * 0.1f, corner.Y - MaxLength * MathF.Tanh(unlimitedLength / MaxLength), ground);
    }

    /// <summary>Returns the convex hull of the points (monotone chain algorithm), and sorts the given array.</summary>
    public static Vector2[] GetConvexHull(Vector2[] points)
    {
        Array.Sort(points, static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        var hull = new List<Vector2>();
        foreach (var half in new[] { points, [.. points.Reverse()] })
        {
            var start = hull.Count;
            foreach (var point in half)
            {
                while (hull.Count >= start + 2 && Cross(hull[^1] - hull[^2], point - hull[^2]) <= 0)
                    hull.RemoveAt(hull.Count - 1);
                hull.Add(point);
            }
            hull.RemoveAt(hull.Count - 1);
        }
        return [.. hull];
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
