using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A smooth curve through points, written as "x,y x,y …". It is the outline of an area or the course of, for example, a road or river. A point that
/// is written twice is a sharp corner.
/// </summary>
public sealed class LandOutline
{
    /// <summary>Number of straight segments between two points.</summary>
    private const int SegmentsBetweenKnots = 4;

    private readonly Vector2[] knots;

    private LandOutline(Vector2[] knots) => this.knots = knots;

    public static LandOutline Parse(string text)
    {
        var knots = text.Split([' ', '\n'], StringSplitOptions.RemoveEmptyEntries).Select(static knot =>
            ValueParser.TryParse<Vector2>(knot, out var point) ? point : throw new FormatException($"\"{knot}\" isn't a point. Write x and y, for example 10,-4")).ToArray();
        return knots.Length > 1 ? new LandOutline(knots) : throw new FormatException("An outline needs at least two points");
    }

    /// <param name="isClosed">Whether the curve continues from the last point to the first.</param>
    public Vector2[] GetPoints(bool isClosed)
    {
        var points = new List<Vector2>();
        for (var i = 0; i < (isClosed ? knots.Length : knots.Length - 1); i++)
        {
            var (previous, from, to, next) = (GetKnot(i - 1, isClosed), GetKnot(i, isClosed), GetKnot(i + 1, isClosed), GetKnot(i + 2, isClosed));
            if (from == to)
                continue;
            // A Catmull-Rom spline has the factor 0.5. A smaller one reduces the overshoot where a long segment meets a short one.
            var (startTangent, endTangent) = (previous == from ? default : (to - previous) * 0.4f, next == to ? default : (next - from) * 0.4f);
            for (var step = 0; step < SegmentsBetweenKnots; step++)
                points.Add(Interpolate(from, to, startTangent, endTangent, (float)step / SegmentsBetweenKnots));
        }
        if (!isClosed)
            points.Add(knots[^1]);
        return [.. points];
    }

    private static Vector2 Interpolate(Vector2 from, Vector2 to, Vector2 startTangent, Vector2 endTangent, float t)
    {
        var (t2, t3) = (t * t, t * t * t);
        return from * (2 * t3 - 3 * t2 + 1) + startTangent * (t3 - 2 * t2 + t) + to * (3 * t2 - 2 * t3) + endTangent * (t3 - t2);
    }

    private Vector2 GetKnot(int i, bool isClosed)
        => knots[isClosed ? (i + knots.Length) % knots.Length : Math.Clamp(i, 0, knots.Length - 1)];
}
